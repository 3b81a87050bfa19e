/*
 * Reads the elements of an episode from XML into a table and derives their groups and the quest
 * flag as they come in. An entry is first turned into a record, then checked and added, so a
 * faulty one costs a warning with its file and row while the rest still load.
 */
#include "game/data/ElementTable.h"

#include "core/Log.h"
#include "core/Strings.h"
#include "core/Xml.h"

namespace
{
bool isYes(const std::string& text)
{
    return text == "true" || text == "1" || text == "yes";
}

LogicElementInfo readElement(const TiXmlElement& element)
{
    LogicElementInfo info;
    info.name = getXmlText(&element);
    info.group = getXmlAttribute(&element, "group");
    info.adult = isYes(toLower(getXmlAttribute(&element, "adult")));
    info.quest = isYes(toLower(getXmlAttribute(&element, "quest")));
    info.asLast = isYes(getXmlAttribute(&element, "remember"));
    info.tags = getXmlAttribute(&element, "tags");
    info.jsondata = getXmlAttribute(&element, "jsondata");
    return info;
}

void addElement(ElementTable& table, LogicElementInfo info, const std::string& place)
{
    if (info.name.empty() || info.group.empty())
    {
        ofLog(OF_WARNING, "%s: an element needs a name and a group, has \"%s\" in \"%s\"", place, info.name,
              info.group);
        return;
    }

    // A new group starts as adults only and loses that for good with the first element that is not
    // for adults.
    GroupInfo& group = table.groups.try_emplace(info.group, GroupInfo{info.group, true}).first->second;
    group.adultOnly = group.adultOnly && info.adult;
    table.hasQuestElements = table.hasQuestElements || info.quest;

    // Copied first, since the record is moved away before the warning needs its name.
    const std::string name = info.name;
    if (!table.elements.try_emplace(name, std::move(info)).second)
        ofLog(OF_WARNING, "%s: there is an element \"%s\" already", place, name);
}
}

void readElementList(ElementTable& table, const std::string& path)
{
    // Emptied before the file is opened, so that a failed load leaves nothing of the former table.
    table = {};
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return;

    const TiXmlElement* list = document.FirstChildElement("Elements");
    if (!list)
        ofLog(OF_WARNING, "%s: there is no <Elements>", path);
    for (auto* element : getXmlChildren(list, "Element"))
        addElement(table, readElement(*element), formatString("%s:%d", path, element->Row()));
}
