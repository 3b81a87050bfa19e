/*
 * Carries a finished reaction from one screen to the next as JSON text. toText() writes game,
 * elements, results, sources and cost under fixed keys, and fromText() reads the same keys back,
 * so a key renamed in one has to be renamed in the other. isReactionShown() stands apart from the
 * text and goes by the name of the current layout.
 */
#include "game/ReactionMessage.h"

#include "core/JsonDocument.h"
#include "ui/Screens.h"

std::string ReactionMessage::toText() const
{
    JsonDocument document;
    document.getOrCreateChild("game", JsonString).setString(game);

    const JsonNodeRef elementList = document.getOrCreateChild("elements", JsonArray);
    for (const Element& element : elements)
    {
        // Items of an array have no key, hence the empty name. The loops count on each such call
        // adding a new item; were an earlier one returned, the last element would overwrite the
        // others.
        const JsonNodeRef item = elementList.getOrCreateChild("", JsonObject);
        item.getOrCreateChild("name", JsonString).setString(element.name);
        item.getOrCreateChild("rect", JsonString).setString(rectToString(element.rect));
    }

    const JsonNodeRef resultList = document.getOrCreateChild("results", JsonArray);
    for (const Result& result : results)
    {
        const JsonNodeRef item = resultList.getOrCreateChild("", JsonObject);
        item.getOrCreateChild("name", JsonString).setString(result.name);
        item.getOrCreateChild("new", JsonBool).setBool(result.isNew);
    }

    const JsonNodeRef sourceList = document.getOrCreateChild("sources", JsonArray);
    for (const std::string& source : sources)
        sourceList.getOrCreateChild("", JsonString).setString(source);

    document.getOrCreateChild("cost", JsonInt).setInt(cost);
    // Written only when true, so fromText() has to take a missing key for false.
    if (isUndo)
        document.getOrCreateChild("isUndo", JsonBool).setBool(true);
    return document.toString();
}

ReactionMessage ReactionMessage::fromText(const std::string& text)
{
    const JsonDocument document(text);

    ReactionMessage message;
    message.game = document.child("game").asString();
    for (const JsonNodeRef item : document.child("elements").children())
        message.elements.push_back({item.child("name").asString(), rectFromString(item.child("rect").asString())});
    // A result without a name is dropped here, while elements and sources are taken as they come.
    for (const JsonNodeRef item : document.child("results").children())
        if (const std::string name = item.child("name").asString(); !name.empty())
            message.results.push_back({name, item.child("new").asBool()});
    for (const JsonNodeRef item : document.child("sources").children())
        message.sources.push_back(item.asString());
    message.cost = static_cast<int>(document.child("cost").asInt());
    message.isUndo = document.child("isUndo").asBool();
    return message;
}

bool isReactionShown()
{
    const std::string screen = getCurrentLayoutName();
    return screen == "Reaction" || screen == "ReactionResult";
}
