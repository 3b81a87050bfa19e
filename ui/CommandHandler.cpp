/*
 * Reads commands from XML and delivers them by name through one registry shared by the whole
 * program. dispatchCommand looks up the command's handler there and returns its answer. The
 * registry holds plain pointers that it doesn't own, so a handler's destructor takes its entries
 * out.
 */
#include "ui/CommandHandler.h"

#include "core/Log.h"
#include "core/Xml.h"

Command::Command(std::string name, std::vector<std::string> params, std::string handler, std::string tag)
    : name(std::move(name)), params(std::move(params)), handler(std::move(handler)), tag(std::move(tag))
{
}

CommandHandler::~CommandHandler()
{
    // One handler may stand under several names, so the whole registry is searched for it.
    std::erase_if(getCommandHandlerRegistry(), [&](const auto& entry) { return entry.second == this; });
}

std::map<std::string, CommandHandler*>& getCommandHandlerRegistry()
{
    static auto& registry = *new std::map<std::string, CommandHandler*>;    // outlives every handler
    return registry;
}

void unregisterCommandHandler(const std::string& name, CommandHandler* handler)
{
    auto& registry = getCommandHandlerRegistry();
    const auto found = registry.find(name);
    // If A registered a name and B has since replaced it, A's call changes nothing and B stays.
    if (found != registry.end() && (!handler || found->second == handler))
        registry.erase(found);
}

bool dispatchCommand(const Command& command)
{
    const auto& registry = getCommandHandlerRegistry();
    const auto found = registry.find(command.handler);
    // An entry can be null, for instance after registry[name] was read for a name that wasn't
    // there.
    if (found == registry.end() || !found->second)
    {
        ofLog(OF_VERBOSE, "command %s: there is no handler \"%s\" now", command.name, command.handler);
        return false;
    }
    const Command sent = command;    // the handler may delete the button that holds the original
    const bool isKnown = found->second->handleCommand(sent.name, sent.params);
    if (!isKnown)
        ofLog(OF_VERBOSE, "command %s: handler \"%s\" doesn't say whether it knows it", sent.name, sent.handler);
    return isKnown;
}

Command readCommand(const TiXmlElement* element)
{
    Command command(getXmlAttribute(element, "cmd"), {}, getXmlAttribute(element, "handler"),
                    getXmlAttribute(element, "tag"));
    command.id = getXmlAttribute(element, "id");
    // The attribute comes before the child elements: a param of "Options" and a Param child with
    // the value "crossfade" give Options, crossfade.
    if (element->Attribute("param"))
        command.params.push_back(element->Attribute("param"));
    for (auto* child : getXmlChildren(element, "Param"))
        if (child->Attribute("value"))
            command.params.push_back(child->Attribute("value"));
    return command;
}

void readCommandFromXml(const TiXmlElement* element, std::vector<Command>& commands)
{
    if (element && element->Attribute("cmd"))
        commands.push_back(readCommand(element));
}

void readCommandsFromXml(const TiXmlElement* parent, const std::string& tag, std::vector<Command>& commands)
{
    if (!parent)
        return;
    for (auto* child : getXmlChildren(parent, tag))
        readCommandFromXml(child, commands);
}
