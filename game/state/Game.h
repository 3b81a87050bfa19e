#pragma once

#include "core/IUpdatable.h"
#include "core/StringStringProperty.h"
#include "game/data/LogicEpisode.h"
#include "game/state/AvailableElements.h"
#include "game/state/NewElementMng.h"

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct GameSave;

// What the player has reached in one package, and the rules of play. Kinds of games with rules of their own derive from
// it and are made by the episode's game type.
// Its properties are small notes that are saved with it: "new", "HINT_USED", "userData"...
class Game : public im::FactoryObject, public IUpdatable, public StringStringProperty
{
public:
    using ElementInfo = ::ElementInfo;
    using ElementMap = ::ElementMap;
    using GroupMap = ::GroupMap;

    class ReactionInfo : public LogicReactionInfo
    {
    public:
        ReactionInfo() = default;
        explicit ReactionInfo(const LogicReactionInfo& reaction) : LogicReactionInfo(reaction) {}

        int count = 0;    // how often the player has made it
    };

    enum ResetType
    {
        LoadSave = 0,     // when it is made and whenever it becomes the current one
        StartOver = 1,    // the player's wish
        Reload = 2        // the script's
    };
    struct Progress
    {
        int done = 0;
        int total = 0;
        int getPercent() const { return total > 0 ? static_cast<int>(int64_t(done) * 100 / total) : 0; }
    };

    Game();
    ~Game() override;
    Game(const Game&) = delete;
    Game& operator=(const Game&) = delete;

    // What kinds of games may change
    virtual void init(LogicEpisode* episode);
    virtual void reset(ResetType type);
    // Sorted by their names in the player's language; nothing until the group has an opened element.
    virtual std::vector<ElementInfo*> getGroupElements(const std::string& group, bool onlyObtained);
    virtual void makeReaction(const ReactionSource& source);
    virtual void logReaction(const LogicReactionInfo& reaction);
    virtual Progress getProgressCounts(bool withGiven = false);    // with what the episode gives
    virtual LogicReactionInfo findHintReaction();    // can be made now and gives something new; else empty
    virtual bool isStarted();                        // whether the player has done something here
    virtual bool isMainGame() const { return getEpisodeType() == "main"; }
    virtual bool hasFreeSlots(const ReactionSource& source, const ReactionResult& result, int limit) { return true; }
    virtual bool hasSourceElements(const ReactionSource& source) { return true; }
    virtual bool usesUpElements() const { return false; }    // a reaction costs the player what it is made of
    virtual bool load(const std::string& saveText);          // false when it is no save
    void update(double elapsedMs) override;

    std::string getEpisodeType() const;
    std::string getGameType() const { return getEpisodeType(); }
    LogicEpisode* getEpisode() const { return episode; }
    const std::string& getPackageName() const;
    bool isMainEpisode() const { return episode && episode->gameType == "main"; }
    bool isQuest() const { return episode && episode->gameType == "quest"; }
    bool isPlayable() const { return unlocked || (episode && episode->unlocked); }    // unlocked, by whatever way
    bool canBeOpened() const { return canOpen || (episode && episode->canOpened); }
    bool isLoading() const { return loading; }    // elements that open now were found before

    // "Available" is what the kids-safe option leaves.
    ElementInfo* getElement(const std::string& name) const;    // of the whole episode; null for an unknown name
    const ElementMap& getAvailableElements() const { return available.elements; }
    bool isHidden(const std::string& name) const { return getElement(name) && !available.elements.contains(name); }
    const ElementMap& getOpenedElements() const { return available.opened; }
    const GroupMap& getGroups() const { return available.groups; }
    const GroupMap& getOpenedGroups() const { return available.openedGroups; }
    const std::map<std::string, ElementMap>& getOpenedElementsByGroup() const { return available.openedByGroup; }
    const ReactionTable& getReactionTable() const { return *available.reactions; }

    const ReactionResult& findReactionResult(const ReactionSource& source) const;    // empty when nothing comes of it
    LogicReactionInfo findRandomReaction();    // gives something new, whether or not it can be made now
    bool canMakeReaction();                    // whether there is light enough for the current game
    void openElement(const std::string& name, int64_t unlockTime = 0, bool countRepeats = false);
    bool isElementReady(const std::string& name) const;    // opened, available and not locked by time
    void unlockElementNow(const std::string& name);
    void updateFinalFlags();
    void setAdultFilter(bool on);
    void setLightShortage(bool on);    // only where light is a matter at all

    void openStartElements(bool force);
    void openResetElements();
    void unlock();
    void setCompleted(bool on);
    bool isOver() const;             // completed, and the player has seen how it ends
    bool hasReacted() const;         // any pair
    int getUserDataScore() const;    // of the match games

    int getMadeCount(const ReactionSource& source) const;    // how often the player has made the reaction
    void setMadeCount(const ReactionSource& source, int count);

    void markNew(const std::string& name);         // it is about to be found: something is new in its group
    void lookAtGroup(const std::string& group);    // nothing is new there any more
    void save();                                   // soon on the disk, while the game goes on
    int getSaveVersion();

    std::string savePath;
    bool unlocked = false;
    bool completed = false;
    bool canOpen = false;    // may be opened though it is locked
    bool adultFilter = false;
    int saveVersion = -1;    // -1: not known yet
    int episodeVersion = 0;
    std::string rememberedElement;                         // the last opened one that is marked so
    std::set<std::string> lastOpened;                      // new ones of the latest reaction
    std::deque<ReactionInfo> reactionLog;                  // the latest 100, newest last
    std::multimap<int64_t, std::string> lockedElements;    // by the time that unlocks them
    NewElementMng newElements;

protected:
    static constexpr std::size_t logLength = 100;

    void appendToLog(const LogicReactionInfo& reaction);
    void closeElement(const std::string& name);    // it is used up; a group without elements closes too

    LogicEpisode* episode = nullptr;
    bool lightShortage = false;

private:
    void updateAvailable();    // after a change of the kids-safe option
    void forgetAll();
    void continueGame();
    void convertEpisode();
    bool hasStartElements() const;
    void startOver();
    bool readSave();
    void give(const std::string& name);
    LogicReactionInfo pickNewReaction(const Marks* ready);
    GameSave makeSave() const;

    bool loading = false;
    std::vector<ElementInfo> elements;    // of the whole episode, in order; they stay where they are
    std::unordered_map<std::string_view, ElementInfo*> elementsByName;
    ElementMap openedElements;                     // also those that the kids-safe option hides
    std::vector<ElementInfo> unknownElements;      // saved by a newer version, which will look for them again
    std::vector<int> madeCounts;                   // for each reaction of the episode
    std::vector<ReactionInfo> unknownReactions;    // made in a newer version
    std::vector<TiXmlElement> unknownConditions;
    AvailableElements available;
    Marks hintedReactions;    // of the available ones
};

void copyOpenedElements(Game& from, Game& to);    // as given, not made by the player
