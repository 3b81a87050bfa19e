#pragma once

#include "ui/Link.h"

#include <vector>

class Widget;

// A pointer to a widget that becomes null when the widget is deleted: WidgetPointer<JButton> clicked = button;
template <class T> using WidgetPointer = Link<T, Widget>;

using LoadQueue = std::vector<WidgetPointer<Widget>>;    // widgets that wait for loading; taken from the end
