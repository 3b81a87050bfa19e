#pragma once

#include <cstdint>
#include <functional>
#include <string>

class JMessageBox;
class JsonDocument;
class TiXmlElement;

// Asks the player to find one element, and pays for it.
class PlanetMission
{
public:
    PlanetMission(const std::string& id, int reactionNumber, const JsonDocument* settings, bool timed);
    void save(TiXmlElement* element) const;
    void load(const TiXmlElement* element);

    bool isOpen() const;    // the planet asks for it at the moment
    bool isExpired() const;
    int64_t getTimeLeft() const;    // seconds; 0 also without a limit
    bool isForAdults() const;       // hidden in children's mode
    bool isWaiting() const;         // for its end, or for a part that doesn't give the element at its start
    bool isFound() const;           // in any part

    std::string id;    // the element's name
    bool complete = false;
    std::string rewardPack;          // among the goods; "": no reward
    int reactionNumber = 0;          // the later, the larger the reward
    int64_t lastShowTime = 0;        // 0: the player hasn't seen it yet
    const JsonDocument* settings;    // "data/planet_mission_info.json"; may be null
    int64_t endTime = 0;             // 0: no limit

    // Missions of other parts of the game have their own words for the end; false: the usual ones will do.
    std::function<bool(PlanetMission& mission)> onCongratulate;
    std::function<void(JMessageBox&box, int tag, PlanetMission&mission)> onFillBox, onBoxButton;

private:
    void makeReward();
};
