#pragma once

#include "core/EventDispatcher.h"
#include "ui/DialogTag.h"

#include <string>

class DialogDelegate;
class Widget;

std::string getCurrentLanguage();    // its code

// Of the language buttons in the container, which are called by their codes, the chosen one shows its child "ON" and
// the others show "OFF".
void markLanguage(Widget* container, const std::string& code);
void askForLanguage(Widget& screen, const std::string& code, DialogDelegate* delegate, DialogTag tag);
void changeLanguage(const std::string& code, EventPointer sender);    // over the next frames
