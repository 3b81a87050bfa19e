/*
 * Packs an element's name, and a score text only when there is one, into a JSON document that
 * lives on the stack, so the pointer given to sendEvent() is good only until this function
 * returns.
 */
#include "minigames/falling/SlotEvent.h"

#include "core/JsonDocument.h"

void sendToSlot(const std::string& event, EventPointer sender, const std::string& element, const std::string& score)
{
    JsonDocument content;
    const JsonNodeRef description = content.getOrCreateChild("element", JsonObject);
    description.getOrCreateChild("name", JsonString).setString(element);
    description.getOrCreateChild("frame", JsonString).setString("transparency");
    description.getOrCreateChild("size", JsonObject).getOrCreateChild("slotSize", JsonBool).setBool(true);
    if (!score.empty())
    {
        const JsonNodeRef text = content.getOrCreateChild("text", JsonObject);
        text.getOrCreateChild("id", JsonString).setString("score");
        text.getOrCreateChild("msg", JsonString).setString(score);
    }
    sendEvent(event, sender, &content);
}
