#pragma once

#include "core/Geometry.h"

#include <string>
#include <vector>

class Widget;

Widget* findCommonAncestor(Widget* a, Widget* b);    // either of them may be the answer; null when they share none

// A point of one widget in the coordinates of another one of the same tree (null: the root). Only the places of the
// widgets count, not their scale or rotation. The two differ in the order of the widgets alone.
ofPoint convertPointFromWidget(const ofPoint& point, Widget* target, Widget* source);
ofPoint convertPointToWidget(const ofPoint& point, Widget* source, Widget* target);

// Paths like "root/*/title": "root" is the topmost widget, ".." the parent, "*" lets the next part be found anywhere
// below, and any other part is the name of a child.
std::vector<std::string> splitWidgetPath(const std::string& path);
Widget* findWidgetByPath(const std::vector<std::string>& parts, Widget* start);
