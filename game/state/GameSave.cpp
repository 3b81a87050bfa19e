#include "game/state/GameSave.h"

#include "core/Strings.h"
#include "core/Xml.h"

#include <algorithm>

namespace
{
void writeNames(const ReactionInfoBase& info, const char* tag, TiXmlElement* reaction)
{
    TiXmlElement* list = addXmlElement(reaction, tag);
    for (const std::string& name : info.names)
        addXmlElement(list, "Element")->SetAttribute("name", name);
}

TiXmlElement* writeReaction(const LogicReactionInfo& reaction, TiXmlElement* list)
{
    TiXmlElement* element = addXmlElement(list, "Reaction");
    writeNames(reaction.source, "Source", element);
    writeNames(reaction.result, "Result", element);
    return element;
}

void readNames(const TiXmlElement* list, ReactionInfoBase& info)
{
    for (auto* element : getXmlChildren(list, "Element"))
    {
        if (const std::string* name = element->Attribute(std::string("name")))
            info.names.insert(*name);
    }
}

Game::ReactionInfo readReaction(const TiXmlElement& element)
{
    Game::ReactionInfo reaction;
    readNames(element.FirstChildElement("Source"), reaction.source);
    readNames(element.FirstChildElement("Result"), reaction.result);
    reaction.setTime(getXmlTextTime(element.FirstChildElement("Time")));

    bool isNumber;
    const uint32_t count = stringToUInt(getXmlAttribute(&element, "count"), &isNumber);
    reaction.count = isNumber ? static_cast<int>(count) : 1;
    return reaction;
}

Game::ElementInfo readSavedElement(const TiXmlElement& element)
{
    Game::ElementInfo info;
    info.deserialize(&element);
    return info;
}

void writeFlag(TiXmlElement& parent, const char* tag, std::optional<bool> flag)
{
    addXmlElement(&parent, tag)->SetAttribute("value", flag.value_or(false) ? 1 : 0);
}

std::optional<bool> readFlag(const TiXmlElement& parent, const char* tag)
{
    bool isNumber;
    const uint32_t value = stringToUInt(getXmlAttribute(parent.FirstChildElement(tag), "value"), &isNumber);
    return isNumber ? std::optional(value == 1) : std::nullopt;
}

// Calls `read` with each child of that name in the list of that name.
template <class Read> void readList(const TiXmlElement& save, const char* list, const char* tag, Read read)
{
    const TiXmlElement* parent = save.FirstChildElement(list);
    for (auto* element : getXmlChildren(parent, tag))
        read(*element);
}
}

std::string gameSaveToText(const GameSave& save)
{
    TiXmlElement element("Save");
    element.SetAttribute("completed", save.completed ? 1 : 0);
    element.SetAttribute("save_version", save.saveVersion);
    element.SetAttribute("episode_version", save.episodeVersion.value_or(0));

    TiXmlElement* elements = addXmlElement(&element, "ElementList");
    for (const Game::ElementInfo& info : save.elements)
        info.serialize(addXmlElement(elements, "Element"));

    TiXmlElement* latest = addXmlElement(&element, "LastReactions");
    for (const Game::ReactionInfo& reaction : save.reactionLog)
        addXmlText(addXmlElement(writeReaction(reaction, latest), "Time"), std::to_string(reaction.getTime()));

    TiXmlElement* all = addXmlElement(&element, "AllReactions");
    for (std::size_t i = 0; i < save.madeCounts.size(); ++i)
    {
        if (save.madeCounts[i] > 0)
            writeReaction((*save.reactions)[i], all)->SetAttribute("count", save.madeCounts[i]);
    }
    for (const Game::ReactionInfo& reaction : save.unknownReactions)
        writeReaction(reaction, all)->SetAttribute("count", reaction.count);

    element.InsertEndChild(save.actions);
    if (!save.rememberedElement.empty())
        addXmlElement(&element, "Rememeber")->SetAttribute("name", save.rememberedElement);
    writeFlag(element, "Unlocked", save.unlocked);
    writeFlag(element, "CanOpened", save.canOpen);
    save.properties.serialize(&element);
    element.SetAttribute("version", save.gameVersion);
    return xmlToText(element);
}

std::optional<GameSave> readGameSave(const std::string& text, std::shared_ptr<const ReactionTable> reactions)
{
    TiXmlDocument document;
    if (!parseSavedXml(document, text, "Save"))
        return {};

    const TiXmlElement& root = *document.RootElement();
    GameSave save;
    save.gameVersion = getXmlAttribute(&root, "version");
    save.completed = getXmlAttributeInt(&root, "completed") != 0;
    // A newer version is read as far as it is known here, and written as this one.
    save.saveVersion = std::min(getXmlAttributeInt(&root, "save_version"), currentSaveVersion);
    if (root.Attribute("episode_version"))
        save.episodeVersion = getXmlAttributeInt(&root, "episode_version");
    save.unlocked = readFlag(root, "Unlocked");
    save.canOpen = readFlag(root, "CanOpened");
    save.rememberedElement = getXmlAttribute(root.FirstChildElement("Rememeber"), "name");
    save.properties.deserialize(&root);
    save.properties.remove("group_order");    // which earlier versions kept
    if (const TiXmlElement* actions = root.FirstChildElement("Actions"))
        save.actions = *actions;

    readList(root, "ElementList", "Element",
             [&](const TiXmlElement& element) { save.elements.push_back(readSavedElement(element)); });
    readList(root, "LastReactions", "Reaction",
             [&](const TiXmlElement& element) { save.reactionLog.push_back(readReaction(element)); });

    save.madeCounts.resize(reactions->size());
    readList(root, "AllReactions", "Reaction",
             [&](const TiXmlElement& element)
             {
                 Game::ReactionInfo made = readReaction(element);
                 made.count = std::max(made.count, 1);    // as it is listed
                 if (const LogicReactionInfo* known = reactions->find(made.source))
                     save.madeCounts[reactions->indexOf(*known)] = made.count;
                 else
                     save.unknownReactions.push_back(std::move(made));
             });
    save.reactions = std::move(reactions);
    return save;
}
