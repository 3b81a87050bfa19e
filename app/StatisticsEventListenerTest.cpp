#include "app/StatisticsEventListener.h"
#include "core/JEvent.h"
#include "online/OnlineFixture.h"
#include "online/server/StatisticsManager.h"
#include "progression/artifacts/Artifact.h"
#include "ui/Layout.h"

#include <gmock/gmock.h>
#include <tinyxml.h>

using testing::ElementsAre;

namespace
{
// The game as its server hears of it.
struct StatisticsEvents : testing::Test, OnlineFixture
{
    StatisticsEvents() { start(); }
    std::vector<std::string> take(std::size_t count)
    {
        std::vector<std::string> heard;
        while (heard.size() < count && !HasFailure())
        {
            const auto requests = server.takeRequests(1, [&] { statistics.update(1000); });
            const std::string& address = requests[0].address;
            const std::size_t start = address.find("&event=") + 7;
            heard.push_back(address.substr(start, address.find("&sig=") - start) + requests[0].body);
        }
        return heard;
    }

    StatisticsManager statistics;
    StatisticsEventListener listener{statistics};
};
}

TEST_F(StatisticsEvents, tellWhatThePlayerDoes)
{
    sendStatistic("STAT_OWN", "a b");
    sendTextEvent("event_shop_item_click", nullptr, "hint 1");
    sendEvent("event_shop_item_click");
    int off = 0;
    sendEvent("event_kids_safe_toggle", nullptr, &off);
    sendEvent("event_wikipedia_click");    // no page, nothing to tell
    sendEvent("event_nobody_knows");
    EXPECT_THAT(take(4), ElementsAre("STAT_OWN&amount=a%2520b", "STAT_SHOP_ITEM_CLICK&amount=hint%25201",
                                     "STAT_SHOP_ITEM_CLICK&amount=", "STAT_KIDS_SAFE_TOGGLE&amount=off"));
}

TEST_F(StatisticsEvents, tellWhatHappenedToIt)
{
    TiXmlElement definition("Artifact");
    definition.SetAttribute("id", "lamp");
    Artifact artifact(&definition);
    artifact.name = "A";
    std::vector<std::string> tried = {"water", "fire", "water"};
    sendEvent("event_artifact_creation_attempt", &artifact, &tried);
    sendEvent("event_quest_open");    // no game is open, so nothing of it is done
    sendJsonEvent("event_inapp_buy", nullptr, R"({"id": "mana200", "ticket": "a&b"})");
    Layout scene;
    scene.layoutId = "scene";
    double watched = 2500.7;
    sendEvent("event_teaser_watch_time", &scene, &watched);
    EXPECT_THAT(take(4),
                ElementsAre("STAT_ARTIFACT_CREATION_ATTEMPT&amount=A_fire_water_water", "STAT_QUEST_OPEN&amount=0",
                            "STAT_INAPP_BUY&amount=mana200ticket=a%2526b", "STAT_TEASER_WATCH_TIME&amount=scene_2500"));
}
