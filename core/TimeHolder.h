/*
 * Keeps a time in seconds, 0 until it is set, and lets subclasses supply a text.
 */
#pragma once

#include <cstdint>
#include <string>

// A record with a time stamp.
class TimeHolder
{
public:
    virtual ~TimeHolder() = default;
    int64_t setTime(int64_t seconds) { return time = seconds; }
    int64_t getTime() const { return time; }
    virtual std::string toString() const { return ""; }

private:
    int64_t time = 0;
};
