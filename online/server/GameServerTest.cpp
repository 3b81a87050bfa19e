#include "core/Crypto.h"
#include "core/TestWait.h"
#include "goods/BonusPackReward.h"
#include "online/OnlineFixture.h"
#include "online/server/Networking.h"
#include "online/server/ServerConfig.h"
#include "online/server/StatisticsManager.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace
{
struct GameServerTest : testing::Test, OnlineFixture, NetworkingDelegate
{
    GameServerTest() { start(); }
    void onConfigReceived(const std::string& text) override { configs.push_back(text); }
    void onBannersReceived(const std::string& text) override { banners.push_back(text); }
    void waitForReplies(const std::vector<std::string>& list)
    {
        EXPECT_TRUE(waitUntil([&] { return !list.empty(); }));
    }

    std::vector<std::string> configs, banners;
    Networking networking{*this};
};

// The name of the event and its amount, or "" for a request that isn't signed.
std::string describe(const FakeServer::Request& request)
{
    const std::size_t query = request.address.find('?'), signature = request.address.find("&sig=");
    const std::string text = request.address.substr(query, signature - query);
    if (request.address.substr(signature) != "&sig=" + md5Hex(text + "salt"))
        return "";
    return text.substr(text.find("&event=") + 7);
}
}

TEST_F(GameServerTest, isToldWhichGameAsks)
{
    server.answer("get_config", "key value");
    server.answer("start_game", "<banners/>");
    networking.startGame();
    networking.requestConfig();
    waitForReplies(configs);
    const auto requests = server.takeRequests(2);
    EXPECT_THAT(requests[0].address,
                HasSubstr("/game_server?cmd=start_game&udid=win32&version=2.1.0&platform=WIN32&store=QUORV&"
                          "game_type=PAID&game_id=Quorvane&token=&lang=EN&region=en&timestamp=1700000000&timezone=0&"
                          "tags=&progress=0&device=PC&scr=&sig="));
    EXPECT_NE(describe(requests[0]), "");
    EXPECT_EQ(configs, std::vector<std::string>{"key value"});
    EXPECT_EQ(banners, std::vector<std::string>{"<banners/>"});
}

TEST_F(GameServerTest, grantsManaOnce)
{
    const auto earned = [&](const std::string& total)
    {
        const uint32_t before = good("mana").getAmount();
        Networking(*this).onSuccess({200, "OK", total, "", "?cmd=reward&"});
        return good("mana").getAmount() - before;
    };
    EXPECT_EQ(earned("150"), 150u);
    EXPECT_EQ(earned("150"), 0u);
    EXPECT_EQ(earned("120"), 0u);
    EXPECT_EQ(earned("170"), 20u);
    for (const char* nonsense : {"-1", "200 ", " 200", "", "<html>", "4294967296", "99999999999999999999"})
        EXPECT_EQ(earned(nonsense), 0u) << nonsense;

    // The player hears of all of it at once, as soon as there is a box for it.
    networking.onTimer(0);
    struct : BonusPackReward
    {
        int shown = 0;
        bool showReward(const BonusPack*, const BonusPack* pack, const std::string&, DialogDelegate*) override
        {
            EXPECT_FALSE(pack->needApply) << "the player has it already";
            return shown += pack->getAmount("mana"), true;
        }
    } box;
    networking.onTimer(0);
    networking.onTimer(0);
    EXPECT_EQ(box.shown, 170);
}

TEST_F(GameServerTest, maySetPricesButNoLogins)
{
    config.setString("social_net_FaceBookToken", "mine");
    config.setString("options_pin_code", "1234");
    applyServerConfig("price_shop_hint1 99\nsocial_net_FaceBookToken theirs\nsocial_net_TwitterUser theirs\n"
                      "<html> 5\nserver_pincode_reset 0\n");
    config.setInt("initgame_params_mana_buy", 600);
    config.setString("purchases_delivered", "note;");
    applyServerConfig("initgame_params_mana_buy 0\npurchases_delivered\nmana_unlimited_purchased 1\n"
                      "initgame_params_new_group_reward 7\n");
    EXPECT_EQ(config.getInt("initgame_params_mana_buy"), 600u);
    EXPECT_EQ(config.getString("purchases_delivered"), "note;");
    EXPECT_FALSE(config.getBool("mana_unlimited_purchased"));
    EXPECT_EQ(config.getInt("initgame_params_new_group_reward"), 7u);
    EXPECT_EQ(config.getInt("price_shop_hint1"), 99u);
    EXPECT_EQ(config.getString("social_net_FaceBookToken"), "mine");
    EXPECT_EQ(config.getString("social_net_TwitterUser"), "");
    EXPECT_FALSE(config.has("<html>"));
    EXPECT_EQ(config.getString("options_pin_code"), "1234");

    applyServerConfig("server_pincode_reset 1");
    EXPECT_EQ(config.getString("options_pin_code"), "-1");
    config.setString("options_pin_code", "5678");
    applyServerConfig("server_pincode_reset 1");
    applyServerConfig("price_shop_hint1 1\n\xFF\x01 2");    // no text at all
    EXPECT_EQ(config.getString("options_pin_code"), "5678");
    EXPECT_EQ(config.getInt("price_shop_hint1"), 99u);
}

TEST_F(GameServerTest, settingsLeaveRoomForWhatThePlayerOwns)
{
    for (const char* key : {"a", "b", "c", "d"})
        applyServerConfig(key + (" " + std::string(500'000, 'x')));
    applyServerConfig("price_shop_hint1 99\n");
    config.save();
    SaveQueue::instance().finish();
    EXPECT_EQ(config.getString("a").size(), 500'000u);
    EXPECT_EQ(config.getInt("price_shop_hint1"), 99u);
    EXPECT_LT(device.files["save/config.txt"].size(), 1'000'000u) << "the disk takes no more than half as much again";
}

// The next one sent, when a frame lasts so many milliseconds.
static std::string takeNext(FakeServer& server, StatisticsManager& statistics, double frameMs)
{
    return describe(server.takeRequests(1, [&] { statistics.update(frameMs); })[0]);
}

TEST_F(GameServerTest, statisticsWaitForTheirTurnUntilTheServerHasThem)
{
    StatisticsManager statistics;
    statistics.addEvent("FIRST", "a b&c");
    statistics.addEvent("SECOND");
    server.answer("FIRST", "", 500);
    statistics.update(0);
    const auto first = server.takeRequests(1);
    EXPECT_EQ(describe(first[0]), "FIRST&amount=a%20b%26c");
    EXPECT_THAT(first[0].address, HasSubstr("&timestamp=1700000000&timezone=0&mana=1000&mana_buy=0&elements=0&"
                                            "episode=&session=1&event="));

    server.answer("FIRST", "");
    EXPECT_EQ(takeNext(server, statistics, 1000), "FIRST&amount=a%20b%26c");
    EXPECT_EQ(takeNext(server, statistics, 1000), "SECOND&amount=");
}

TEST_F(GameServerTest, statisticsSurviveTheNight)
{
    {
        StatisticsManager statistics;
        for (int i = 0; i <= 100; ++i)
            statistics.addEvent("EVENT", std::to_string(i));
        ofxHttpForm purchase;
        purchase.method = HttpPost;
        purchase.addFormField("ticket", "t&t");
        statistics.addRequest("BOUGHT", "", purchase);
    }
    StatisticsManager statistics;
    for (int i = 2; i <= 100; ++i)    // the oldest two had to go
        ASSERT_EQ(takeNext(server, statistics, 1000), "EVENT&amount=" + std::to_string(i));
    const auto request = server.takeRequests(1, [&] { statistics.update(1000); });
    EXPECT_EQ(request[0].method, "POST");
    EXPECT_EQ(request[0].body, "ticket=t%26t");
}

TEST_F(GameServerTest, whatWasDeliveredIsNotSentAgainAfterACrash)
{
    StatisticsManager().addEvent("FIRST");
    {
        StatisticsManager statistics;
        statistics.addEvent("SECOND");
        EXPECT_EQ(takeNext(server, statistics, 1000), "FIRST&amount=");
        EXPECT_EQ(takeNext(server, statistics, 1000), "SECOND&amount=");
        EXPECT_TRUE(waitUntil(
            [&]
            {
                SaveQueue::instance().finish();
                return device.files["save/statistics.xml"].find("FIRST") == std::string::npos;
            }));
    }
}

// With 100 waiting, a new one takes the place of the oldest, which may be on its way.
TEST_F(GameServerTest, anAnswerCountsOnlyForItsOwnStatistic)
{
    StatisticsManager statistics;
    for (int i = 0; i < 100; ++i)
        statistics.addEvent("EVENT", std::to_string(i));
    statistics.update(0);
    statistics.addEvent("EVENT", "100");
    server.takeRequests(1);
    EXPECT_EQ(takeNext(server, statistics, 1000), "EVENT&amount=1");
}
