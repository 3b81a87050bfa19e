#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/JsonDocument.h"
#include "core/Published.h"
#include "goods/BonusPack.h"
#include "goods/BonusPackReward.h"
#include "shop/bonuses/BonusHandler.h"
#include "ui/Dialog.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

class JMessageBox;
class Layout;
class ShopBonusMessageBox;
struct SocialRequest;

// How far the player is with a free bonus of the shop. Each is a setting "shop_bonus_" and a number.
enum class BonusState
{
    Offered,
    Check,    // the player has done something for it, which is still to be verified
    Completed
};
void setShopBonusState(const std::string& bonusKey, BonusState state, bool withTime = false);

// Verifies what the player has done for a free bonus and hands the reward over, now and then while the game goes on. It
// keeps the boxes that hand something over, and asks once in a while whether to connect a network.
class BonusChecker : public EventListener, public DialogDelegate, public IReload, public BonusPackReward
{
public:
    BonusChecker();
    ~BonusChecker() override;

    void init();               // after a change of the bonuses
    void reload() override;    // no network answers the former player
    bool onEvent(const Event& event) override;

    bool showReward(const BonusPack* bought, const BonusPack* bonus, const std::string& messageKey,
                    DialogDelegate* delegate) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    enum CheckState
    {
        Idle,
        Checking,    // the answer is on its way
        Refused      // not asked again until the bonuses change
    };
    struct BonusEntry
    {
        std::unique_ptr<const JsonDocument> definition;
        CheckState state = Idle;
        std::unique_ptr<BonusHandler> handler;    // while it checks a "custom" bonus
    };
    struct RewardBox
    {
        std::unique_ptr<ShopBonusMessageBox> box;
        Link<DialogDelegate> delegate;
        bool isClosed = false;
    };

    void reloadBonuses();
    void checkBonuses(const std::string* onlyClass);
    bool startCheck(const std::string& key, BonusEntry& entry);    // true: a network was asked
    void askHandler(const std::string& key, BonusEntry& entry);
    void onSocialCheckDone(const SocialRequest& request, bool failed);
    void onHandlerCheckDone(const std::string& key, int result);
    bool grantBonus(const std::string& key, BonusPack* pack, const std::string& messageKey);

    void offerConnections(const Layout& screen);
    void rewardConnection(const std::string& network);
    void onDailyBonusReceived();

    std::map<std::string, BonusEntry> entries;
    int64_t loadTime = 0;
    std::map<const Dialog*, RewardBox> rewardBoxes;
    std::map<std::string, std::unique_ptr<JMessageBox>> connectBoxes;    // by network, each shown once
    Published<BonusChecker> published{this};
};

inline BonusChecker* getBonusChecker()
{
    return Published<BonusChecker>::get();
}
