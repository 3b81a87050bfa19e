#pragma once

#include "hog/model/HOGScenario.h"

#include <string>
#include <vector>

class HOGItemObject;

// What the player has to find at the moment, and what else lies in the picture.
class HOGTask : public IHOGSerialize
{
public:
    using Items = std::vector<HOGItemObject*>;    // the game's

    explicit HOGTask(const HOGGame& game) : game(game) {}

    void activate();    // nothing while a task runs
    void finish();
    void markFound(HOGItemObject& item);
    bool allFound() const;
    void serialize(TiXmlElement& element) const override;
    void deserialize(const TiXmlElement* element) override;

    bool isActive() const { return scenario != nullptr; }
    const HOGScenario* getScenario() const { return scenario; }    // null when none runs
    int getMode() const { return mode; }                           // HOGMode; 0 when none runs
    const Items& getActiveItems() const { return activeItems; }    // to find, in the order in which they are listed
    const Items& getDecorations() const { return decorations; }
    int getFound() const { return found; }
    int getToFind() const { return toFind; }

private:
    HOGScenario* chooseScenario();
    void chooseAtRandom(const Items& all);
    void chooseNamed(const Items& all);
    Items getAllItems() const;
    Items readItems(const TiXmlElement* list) const;
    void clear();

    const HOGGame& game;
    HOGScenario* scenario = nullptr;
    std::string scenarioId;    // also between two tasks
    int count = 0;             // tasks finished of this scenario
    int mode = 0;
    Items activeItems, decorations;
    int found = 0, toFind = 0;
};
