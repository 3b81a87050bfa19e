/*
 * The interface for whatever moves on by elapsed time, in milliseconds.
 */
#pragma once

class IUpdatable
{
public:
    virtual ~IUpdatable() = default;
    virtual void update(double elapsedMs) = 0;
};
