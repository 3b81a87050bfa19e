#pragma once

#include "core/DialogTag.h"
#include "core/Geometry.h"

#include <string>

class DialogDelegate;
class JMessageBox;
class Layout;

// What the player sees: one screen at a time, and the boxes above it.
Layout* getCurrentLayout();
std::string getCurrentLayoutName();
void changeLayout(const std::string& layout, const std::string& transition = "");    // "back": to the one before
ofPoint getPointerPosition();                                                        // design units

// With one caption or two.
JMessageBox* showMessageBox(DialogDelegate* delegate, DialogTag tag, const std::string& message,
                            const std::string& first, const std::string& second = "");
JMessageBox* showMessageBoxOfType(const std::string& layoutFile, DialogDelegate* delegate, DialogTag tag,
                                  const std::string& message, const std::string& first, const std::string& second = "");
JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                            const std::string& first, const std::string& second);
