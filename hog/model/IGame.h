#pragma once

#include <string>

// An extra game that opens in the course of the main one.
class IGame
{
public:
    virtual ~IGame() = default;
    virtual const std::string& id() const = 0;
    virtual bool isUnlocked() const = 0;
    virtual void setUnlocked(bool unlocked) = 0;
    virtual void save() const = 0;
    virtual void load() = 0;
    virtual bool isHiddenByKidsSafe() const = 0;
};
