#pragma once

#include "core/Geometry.h"
#include "ui/animation/EffectorWidget.h"

// The movements of groups and elements while a group opens or closes. Times are milliseconds.
std::unique_ptr<Effector> setVisibleEffect(Widget* widget, bool visible, double delay = 0);
std::unique_ptr<Effector> fadeEffect(Widget* widget, float from, float to, double duration);
std::unique_ptr<Effector> rectangleEffect(Widget* widget, const ofRectangle& from, const ofRectangle& to,
                                          double duration);
ofRectangle collapse(const ofRectangle& rect);    // to a point in its centre
