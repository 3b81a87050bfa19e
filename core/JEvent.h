#pragma once

#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"

#include <string>

// An event whose data is a JSON document of its own.
class JEvent : public Event
{
public:
    JEvent(const std::string& name, EventPointer sender, const std::string& jsonText);    // "" counts as "{}"

private:
    JsonDocument document;
};

bool sendJsonEvent(const std::string& name, EventPointer sender, const std::string& jsonText = "{}");
void sendElementReactionFailedEvent(const std::string& payload, EventPointer sender);
