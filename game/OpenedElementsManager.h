#pragma once

#include "core/EventDispatcher.h"
#include "core/Published.h"
#include "game/state/Game.h"

#include <map>
#include <set>
#include <string>

// Every element that the player ever found, also in games started over since.
class OpenedElementsManager : public EventListener
{
public:
    using Record = std::map<std::string, Game::ElementInfo>;

    ~OpenedElementsManager() override;

    void start();
    void load();
    void save();    // called in every frame
    void clear();
    void refreshVisible();                                                 // the kids-safe option has changed
    bool addOpened(const Game* game, const Game::ElementInfo* element);    // whether it is new
    bool onEvent(const Event& event) override;

    const Record& getElements() const { return mainRecord; }    // of the main games
    const std::map<std::string, const Game::ElementInfo*>& getVisible() const { return visible; }
    int getDiscoveredCount() const { return static_cast<int>(visible.size()); }

private:
    const Game::ElementInfo* add(Record& record, const Game::ElementInfo& element);    // null when it isn't new
    void show(const Game::ElementInfo& element);
    void announceNewResults(const Game& game, const ReactionResult& result);

    Record mainRecord;
    std::map<std::string, const Game::ElementInfo*> visible;    // what the kids-safe option leaves of it
    std::map<std::string, Record> questRecords;                 // by package
    std::set<const Game::ElementInfo*> addedLately;             // elements of the games, since the latest reaction
    bool dirty = false;
    bool kidsSafe = false;
    Published<OpenedElementsManager> published{this};
};

inline OpenedElementsManager* getOpenedElements()
{
    return Published<OpenedElementsManager>::get();
}
