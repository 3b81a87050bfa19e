#include "core/JsonDocument.h"
#include "core/MainThread.h"
#include "core/NoMoreThreads.h"
#include "core/SaveQueue.h"
#include "core/TestWait.h"
#include "game/profiles/ProfileList.h"
#include "platform/http/ServicesProcess.h"
#include "shop/ShopFixture.h"
#include "shop/payment/Trialpay.h"
#include "shop/payment/TrialpayMng.h"
#include "shop/payment/Xsollo.h"

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

namespace
{
struct PaymentTest : testing::Test, ShopFixture
{
    PaymentTest()
    {
        setServices(services.getSettings());
        device.purchaseResultCallback =
            [this](const std::string& product, const std::string& receipt, bool success, const std::string& error)
        {
            EXPECT_TRUE(isMainThread());
            log.push_back(success ? "paid " + product : "failed " + product + " " + error);
            lastReceipt = receipt;
        };
        device.purchaseFinishedCallback = [this](const std::string& product, const std::string&, bool,
                                                 const std::string&) { log.push_back("confirmed " + product); };
    }

    void waitForNews(size_t count)
    {
        EXPECT_TRUE(waitUntil([&] { return log.size() >= count; }));
    }
    void loadPrices(Xsollo& client)
    {
        bool isReady = false;
        client.retrieveItems(products, [&] { isReady = true; });
        EXPECT_TRUE(waitUntil([&] { return isReady; }));
    }
    // In the browser
    void payOnPage()
    {
        EXPECT_TRUE(waitUntil([this] { return !device.openedUrls.empty(); }));
        const std::string page = device.openedUrls.back();
        services.ask(page.substr(page.find("/payment")).insert(page.find('?') - page.find("/payment"), "pay"));
    }

    ServicesProcess services;
    std::vector<StoreProduct> products = {{"mana200", "", ""}, {"unknown", "---", ""}};
    std::vector<std::string> log;
    std::string lastReceipt;
};
}

TEST_F(PaymentTest, whatIsPaidInTheBrowserComesToTheGameUntilItHasConfirmedIt)
{
    Xsollo client("save/xsollo.xml");
    loadPrices(client);
    EXPECT_EQ(products[0].price, "0.99");
    EXPECT_EQ(products[1].price, "---");

    EXPECT_FALSE(client.buyItem("unknown"));
    EXPECT_TRUE(client.buyItem("mana200"));
    services.makeTrouble("ask_xsolla", "cut");
    payOnPage();
    waitForNews(3);    // reported twice, as nobody has confirmed it
    EXPECT_THAT(log, ElementsAre("failed unknown Unknown", "paid mana200", "paid mana200"));

    client.addPending("mana200", lastReceipt);
    SaveQueue::instance().finish();
    EXPECT_THAT(device.files["save/xsollo.xml"], HasSubstr(lastReceipt));
    device.files.clear();    // somebody has deleted the folder
    SaveQueue::instance().finish();
    EXPECT_THAT(device.files["save/xsollo.xml"], HasSubstr(lastReceipt));
    EXPECT_TRUE(waitUntil([this] { return log.back() == "confirmed mana200"; }));
    SaveQueue::instance().finish();
    EXPECT_EQ(device.files["save/xsollo.xml"], R"({"not_approved":{}})");
}

TEST_F(PaymentTest, whatWasPaidWhileTheGameWasClosedComesAlsoWhenItIsNoLongerSold)
{
    {
        Xsollo client("save/xsollo.xml");
        loadPrices(client);
        client.buyItem("mana200");
        payOnPage();
    }
    log.clear();
    Xsollo client("save/xsollo.xml");
    EXPECT_EQ(client.findItem("mana200"), nullptr);
    waitForNews(1);
    EXPECT_THAT(log, ElementsAre("paid mana200"));
}

TEST_F(PaymentTest, whatLiesWithAPlayerIsConfirmedAsWell)
{
    ProfileList players;
    players.load();
    device.files["save/default/xsollo.xml"] = R"({"not_approved":{"R1":"mana200"}})";
    const Xsollo client("save/xsollo.xml");
    EXPECT_THAT(device.files["save/xsollo.xml"], HasSubstr("R1"));
    EXPECT_FALSE(device.fileExists("save/default/xsollo.xml"));
}

TEST_F(PaymentTest, aPaymentPageThatCannotBeOpenedIsToldToThePlayer)
{
    Xsollo client("save/xsollo.xml");
    loadPrices(client);
    for (const char* trouble : {"fail", "cut", "garbage"})
    {
        log.clear();
        services.makeTrouble("/token", trouble);
        EXPECT_TRUE(client.buyItem("mana200"));
        waitForNews(1);
        EXPECT_THAT(log, ElementsAre("failed mana200 Unknown")) << trouble;
    }
    EXPECT_TRUE(device.openedUrls.empty());
}

TEST_F(PaymentTest, anImpatientPlayerGetsOnePageToPayOn)
{
    Xsollo client("save/xsollo.xml");
    loadPrices(client);
    for (const char* product : {"mana450", "mana450", "mana200"})
        EXPECT_TRUE(client.buyItem(product));
    EXPECT_TRUE(waitUntil([this] { return device.openedUrls.size() == 2; }));
    payOnPage();
    waitForNews(1);
    EXPECT_EQ(log.front(), "paid mana200");
    client.buyItem("mana200");    // once more, on purpose
    EXPECT_TRUE(waitUntil([this] { return device.openedUrls.size() == 3; }));
}

TEST_F(PaymentTest, manaEarnedOnTheOfferWallComesOnce)
{
    Trialpay offers;
    offers.buttonClicked(nullptr);
    ASSERT_THAT(device.openedUrls, ElementsAre(EndsWith("?game_id=Quorvane&game_type=" + device.getGameTypeName() +
                                                        "&sid=" + device.getUDID())));
    const std::string page = device.openedUrls[0];
    EXPECT_THAT(services.ask(page.substr(page.find("/offers"))), HasSubstr("Earn mana"));
    services.ask("/offers/done?sid=" + device.getUDID());

    const uint32_t before = mana();
    auto busy = std::make_unique<NoMoreThreads>();
    TrialpayMng poll;
    EXPECT_FALSE(poll.isThreadRunning());
    busy.reset();
    scheduler.update(10'000);
    EXPECT_TRUE(waitUntil([&] { return rewards > 0; }));
    EXPECT_EQ(mana() - before, 25);

    const struct
    {
        std::string reply;
        uint32_t amount;
    } cases[] = {{"25, 10", 25}, {"0", 0}, {"-5", 0}, {"", 0}, {"later", 0}};
    for (const auto& [reply, amount] : cases)
    {
        const uint32_t owned = mana();
        poll.onSuccess({200, "", reply, "", ""});
        EXPECT_EQ(mana() - owned, amount) << reply;
    }
}
