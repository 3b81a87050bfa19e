#pragma once

#include "core/Geometry.h"

#include <array>
#include <cstddef>

// A few places of the window, in whole pixels, that together hold all that was added. Places near each other become
// one.
class WindowParts
{
public:
    void add(const ofRectangle& place);
    void fit(const ofRectangle& window);    // what lies outside goes

    const ofRectangle* begin() const { return parts.data(); }
    const ofRectangle* end() const { return parts.data() + count; }
    size_t size() const { return count; }
    bool empty() const { return count == 0; }

private:
    void remove(size_t index);

    std::array<ofRectangle, 12> parts;
    size_t count = 0;
};
