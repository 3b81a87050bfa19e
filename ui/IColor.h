#pragma once

#include <cstdint>

// Something with a colour, written 0xAARRGGBB.
class IColor
{
public:
    virtual ~IColor() = default;
    virtual uint32_t getColor() const = 0;
    virtual void setColor(uint32_t argb) = 0;
};
