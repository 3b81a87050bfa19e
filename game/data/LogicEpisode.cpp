/*
 * Loads an episode from its XML file, together with the element and reaction lists that the file
 * names by paths relative to itself. Loading first empties the former content, then reads the
 * settings and conditions, then the elements, and last what builds on the elements: the reactions
 * and what the game starts with. Problems are logged and the rest is still read.
 */
#include "game/data/LogicEpisode.h"

#include "core/DataPath.h"
#include "core/Log.h"
#include "core/Xml.h"

namespace
{
std::string textOf(const TiXmlElement* episode, const char* name, const std::string& fallback = "")
{
    return getXmlText(episode->FirstChildElement(name), fallback);
}

// Entries without text are dropped.
std::vector<std::string> readNames(const TiXmlElement* list, const char* tag)
{
    std::vector<std::string> names;
    for (auto* element : getXmlChildren(list, tag))
    {
        if (const std::string name = getXmlText(element); !name.empty())
            names.push_back(name);
    }
    return names;
}
}

void LogicEpisode::load(const std::string& file)
{
    path = file;
    elementTable = {};
    // An empty table rather than null, so that the reactions can be used even if the file has no
    // <Episode>.
    reactions = std::make_shared<const ReactionTable>();
    conditions.clear();
    startElements.clear();
    resetElements.clear();
    needArtifacts.clear();

    TiXmlDocument document;
    loadXmlDocument(document, path);
    if (const TiXmlElement* episode = document.FirstChildElement("Episode"))
        loadContent(episode);
    else
        ofLog(OF_WARNING, "%s: there is no <Episode>", path);
    deserialize(document.RootElement());
}

void LogicEpisode::loadContent(const TiXmlElement* episode)
{
    version = getXmlAttributeInt(episode, "version");
    specTotal = getXmlAttributeInt(episode, "spec_total");
    layout = textOf(episode, "Layout");
    gameType = textOf(episode, "GameType", "main");
    saveName = textOf(episode, "Save");
    needArtifacts = readNames(episode->FirstChildElement("NeedArtifacts"), "Artifact");
    readConditions(episode->FirstChildElement("Actions"), conditions, path);

    // Has to come before the reactions and the start elements, which are both read against this
    // table.
    readElementList(elementTable, resolveDataPath(path, textOf(episode, "Elements")));

    const TiXmlElement* reactionList = episode->FirstChildElement("Reactions");
    // Any other type, or none, means XML.
    const bool isCsv = getXmlAttribute(reactionList, "type") == "csv";
    const std::string reactionPath = resolveDataPath(path, getXmlText(reactionList));
    // Made anew instead of changed, so whoever still shares the former table keeps it as it was.
    reactions = std::make_shared<const ReactionTable>(isCsv ? readReactionListCsv(reactionPath, &elementTable)
                                                            : readReactionListXml(reactionPath, &elementTable));

    readStartElements(episode->FirstChildElement("Start"));
    // Unlike the start elements, these names are not looked up in the element table.
    const std::vector<std::string> given = readNames(episode->FirstChildElement("Reset"), "Element");
    resetElements.insert(given.begin(), given.end());
}

// Takes only names that the element table knows, and warns about the others.
void LogicEpisode::readStartElements(const TiXmlElement* list)
{
    for (auto* element : getXmlChildren(list, "Element"))
    {
        const std::string name = getXmlText(element);
        const auto info = elementTable.elements.find(name);
        if (info == elementTable.elements.end())
        {
            ofLog(OF_WARNING, "%s:%d: there is no element \"%s\" to start with", path, element->Row(), name);
            continue;
        }

        startElements.insert(name);
        const int count = getXmlAttributeInt(element, "count");
        // The count is kept with the element in the table. For 0 or 1 it stays as it is, while
        // count="5" is stored as 5.
        if (count != 0 && count != 1)
            info->second.count = count;
    }
}
