#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

class Game;

// What the device tells the player while he is away: what he could try next, and that a hint or the light has come
// back. The texts and times stand in data/notifications.xml.
class LocalNotificationManager
{
public:
    explicit LocalNotificationManager(std::function<bool()> hasRiddles) : hasRiddles(std::move(hasRiddles)) {}

    void loadConfig(const std::string& path);
    void onPause();     // the player leaves: once until he comes back
    void onResume();    // he knows it all himself

private:
    using Text = std::pair<std::string, std::string>;    // the message, and what is on its button

    void scheduleEpisodeReminders() const;
    std::vector<std::string> findCandidates(const std::string& chainStart, const std::string& next) const;
    void scheduleHintReminders() const;
    void scheduleLightReminder() const;
    Text buildReminderText(const std::vector<std::string>& elements, const std::string& key) const;

    std::function<bool()> hasRiddles;                      // artifacts that the player could put together
    std::map<std::string, std::vector<Text>> reminders;    // keys of texts, by package, element, "0" or "artifacts"
    std::vector<std::string> elementKeys;
    std::vector<uint32_t> intervals;    // seconds
    bool armed = false;
};
