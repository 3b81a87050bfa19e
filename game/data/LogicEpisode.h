#pragma once

#include "core/StringStringProperty.h"
#include "game/data/ElementTable.h"
#include "game/data/LogicCondition.h"
#include "game/data/ReactionTable.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

// The content of one package. Its properties say the rest: "gameName", "targetElement", "adult"...
class LogicEpisode : public StringStringProperty
{
public:
    explicit LogicEpisode(const std::string& name) : name(name) {}

    virtual void load(const std::string& path);

    std::string name;
    std::string path;        // the paths in the file are relative to it
    std::string gameType;    // "main", "quest", "puzzle"...
    std::string saveName;
    std::string layout;    // the screen that the script asks for
    int version = 0;       // of a higher one, start elements that the player had found count as given
    int specTotal = 0;     // what the progress counts against; 0: all elements
    ElementTable elementTable;
    // Shared with the games and their saves on the way to the disk; never null.
    std::shared_ptr<const ReactionTable> reactions = std::make_shared<const ReactionTable>();
    ConditionSet conditions;
    std::set<std::string> startElements;
    std::set<std::string> resetElements;       // given back when the game starts over
    std::vector<std::string> needArtifacts;    // these open the episode

    // From the package list
    bool unlocked = false;          // playable from the start
    bool canOpened = true;          // playable though locked
    bool resetNext = false;         // starting over goes on with the next package
    std::string inheritProgress;    // starting over takes over what was found in this package

private:
    void loadContent(const TiXmlElement* episode);
    void readStartElements(const TiXmlElement* list);
};
