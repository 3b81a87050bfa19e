#pragma once

#include "core/StringStringProperty.h"
#include "hog/model/HOGObject.h"
#include "hog/model/HOGTask.h"
#include "hog/model/IGame.h"

#include <map>
#include <memory>
#include <string>
#include <tinyxml.h>
#include <vector>

// A message box that a game brings along.
struct HOGBoxInfo
{
    std::string file;       // "": the usual one
    std::string message;    // a key
    bool reward = true;
};

// A picture to search: what lies in it, what is asked for, and how far the player has come. It opens once the player
// has found certain elements in the main game. <Game id="hog_game_1"><Data visual="hog/garden/visual.xml"
// logic="hog/garden/logic.xml"/><Unlocked>0</Unlocked> <UnlockedElements>house, rainbow</UnlockedElements><Scenario
// .../></Game>
class HOGGame : public IGame, public StringStringProperty
{
public:
    using Objects = std::map<std::string, std::unique_ptr<HOGObject>>;    // by name

    static std::unique_ptr<HOGGame> createFromFile(const std::string& path);    // null for an unreadable one
    void loadInfo(const TiXmlElement& root);

    const std::string& id() const override { return gameId; }
    bool isUnlocked() const override { return unlocked; }
    void setUnlocked(bool unlocked) override;    // tells everybody
    void save() const override;
    void load() override;    // without a word to anybody
    bool isHiddenByKidsSafe() const override { return false; }

    bool checkUnlock();    // whether it has opened just now

    // Open, and the player has not seen it in the menu yet.
    bool isNewGame() const;
    void resetNewFlag();

    // Null for "" and for what there is not.
    HOGObject* findObject(const std::string& name, const Objects& among) const;
    HOGScenario* findScenario(const std::string& id) const;
    HOGScenario* nextScenario(const std::string& id) const;    // the last one follows itself

    std::string getSavePath() const;

    std::string name, description;
    std::string visualFile;    // in the picture folder
    TiXmlDocument visual;      // its layers from back to front
    Objects objects;           // that nobody can tap
    Objects items;             // that can be found
    std::vector<std::unique_ptr<HOGScenario>> scenarios;
    HOGTask task{*this};
    std::vector<std::string> unlockElements;
    HOGBoxInfo noticeBox, completeBox;
    int playedCount = 0, visitedCount = 0;

private:
    void loadLogic(const std::string& file);
    void loadScenarios(const TiXmlElement& root);
    void onUnlockChanged();
    void markNewOnUnlock();

    std::string gameId;
    std::string saveFile;
    bool unlocked = true;
    std::vector<TiXmlElement> unknownObjects, unknownItems, unknownScenarios;    // that a newer version has saved
};
