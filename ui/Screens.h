#pragma once

#include "core/Geometry.h"
#include "core/Published.h"
#include "ui/DialogTag.h"

#include <memory>
#include <string>

class DialogDelegate;
class JMessageBox;
class Layout;
class WaitScreen;

// What the player sees: one screen at a time, and the boxes above it. Everybody calls the functions of the same names.
class Screens
{
public:
    Screens();
    virtual ~Screens();
    virtual Layout* getCurrentLayout() const = 0;
    virtual JMessageBox* showMessageBoxOfType(const std::string& layoutFile, DialogDelegate* delegate, DialogTag tag,
                                              const std::string& message, const std::string& first,
                                              const std::string& second) = 0;
    virtual JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag,
                                        const std::string& message, const std::string& first,
                                        const std::string& second) = 0;

    std::unique_ptr<WaitScreen> waitScreen;    // ui/dialogs/WaitScreen.h

private:
    Published<Screens> published{this};
};

Layout* getCurrentLayout();    // null until one is shown
std::string getCurrentLayoutName();
void changeLayout(const std::string& layout, const std::string& transition = "");    // "back": to the one before
ofPoint getPointerPosition();                                                        // design units

// No box is there or waits, and the screen stays: it neither changes nor is a scene that leads on by itself. News comes
// only then: an answer before it may lead elsewhere.
bool isPlayerFree();

// With one caption or two.
JMessageBox* showMessageBox(DialogDelegate* delegate, DialogTag tag, const std::string& message,
                            const std::string& first, const std::string& second = "");
JMessageBox* showMessageBoxOfType(const std::string& layoutFile, DialogDelegate* delegate, DialogTag tag,
                                  const std::string& message, const std::string& first, const std::string& second = "");
JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                            const std::string& first, const std::string& second);
// "Yes" is the left button as ever, but "No" the bright one.
JMessageBox* askBeforeDeleting(DialogDelegate* delegate, DialogTag tag, const std::string& question);
