#pragma once

#include <map>
#include <string>
#include <vector>

class TiXmlElement;

// What a button, an action or a condition asks somebody else to do, by name.
struct Command
{
    Command() = default;
    Command(std::string name, std::vector<std::string> params, std::string handler, std::string tag = "");

    std::string id;
    std::string name;
    std::vector<std::string> params;
    std::string handler;    // "": the application; "cur_layout": the current screen; else a registered name
    std::string tag;        // lets the owner of a list choose among its commands
    bool done = false;      // for the owner of a list
};

class CommandHandler
{
public:
    virtual ~CommandHandler();    // leaves the registry
    // true: known. Some screens answer false even so.
    virtual bool handleCommand(const std::string& name, const std::vector<std::string>& params) = 0;
};

std::map<std::string, CommandHandler*>& getCommandHandlerRegistry();    // registry[name] = handler replaces
// Only while the name belongs to that handler; null: in any case.
void unregisterCommandHandler(const std::string& name, CommandHandler* handler);
bool dispatchCommand(const Command& command);    // false when no handler has the name; else what it answers

// <Click cmd="layout" param="Options" handler="" tag="" id=""><Param value="crossfade"/></Click>
Command readCommand(const TiXmlElement* element);
void readCommandFromXml(const TiXmlElement* element, std::vector<Command>& commands);    // nothing without "cmd"
void readCommandsFromXml(const TiXmlElement* parent, const std::string& tag, std::vector<Command>& commands);
