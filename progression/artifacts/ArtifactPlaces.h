#pragma once

#include <cstddef>
#include <vector>

class ElementSlot;
class Widget;

// An artifact needs fewer places than a row may have. Hides the others; gives those of the rest that are slots.
std::vector<ElementSlot*> takePlaces(Widget* row, size_t count);
