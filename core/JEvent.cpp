/*
 * Sends events that carry their own parsed JSON.
 */
#include "core/JEvent.h"

// The base is built before the document, so Event may keep this address but not read through it in
// its constructor.
JEvent::JEvent(const std::string& name, EventPointer sender, const std::string& jsonText)
    : Event(name, sender, &document), document(jsonText)
{
}

bool sendJsonEvent(const std::string& name, EventPointer sender, const std::string& jsonText)
{
    // The event lives only until dispatch returns, and its document with it.
    return EventDispatcher::instance().dispatch(JEvent(name, sender, jsonText));
}

void sendElementReactionFailedEvent(const std::string& payload, EventPointer sender)
{
    sendJsonEvent("event_element_reaction_failed", sender, payload);
}
