#pragma once

#include "core/EventDispatcher.h"

#include <string>

// Puts an element into the ElementSlot that listens to the event, and a text into its label "score".
void sendToSlot(const std::string& event, EventPointer sender, const std::string& element,
                const std::string& score = "");
