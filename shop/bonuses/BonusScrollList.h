#pragma once

#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "ui/Dialog.h"
#include "ui/widgets/JButton.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// "BonusList": what the player can have for free: a gift now and then, or a reward for a visit or a letter. Each bonus
// is a setting "shop_bonus_" and a number: {"type": "gift", "action": "timed", "id": the pack, "uri": an address to
// open, "timeout": seconds until it comes again}. Its texts are "SHOP_BONUS_BTN_GIFT" and "SHOP_BONUS_DESC_GIFT", its
// picture is named by the list's property "ICON_GIFT". <BonusList container="gifts" show_btn="show_gifts"/> fills the
// slots "free0", "free1"... of the container, each with a "box" for the pack, "price", "desc", "btn" and "free_icon".
// "stub_image" shows that there is none, and in "next_gift" when there will be one. Of "stall_1", "stall_2"... beside
// the container the one for as many things as it shows is visible.
class BonusScrollList : public Widget, public JButtonDelegate, public DialogDelegate, public EventListener
{
public:
    explicit BonusScrollList(const std::string& name = "");

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool onEvent(const Event& event) override;

private:
    struct Bonus
    {
        std::string key;    // of the setting
        std::unique_ptr<const JsonDocument> definition;
        std::string get(const std::string& member) const { return definition->child(member).asString(); }
    };

    void rebuild();
    void fitContainer();
    void showStall(int giftCount);
    void tellWait();
    bool fillSlot(Widget& slot, const Bonus& bonus);
    std::string getIcon(const std::string& type);
    void performBonus(const Bonus& bonus);
    void visit(const Bonus& bonus);
    void grant(const Bonus& bonus);
    void connect(const std::string& network);
    void onConnected(const std::string& network, bool success);

    std::string containerName, showButtonName;
    Widget* container = nullptr;
    std::vector<Bonus> bonuses;                  // on offer
    std::map<const JButton*, size_t> buttons;    // which bonus each belongs to
    std::optional<int64_t> nextGift;             // when one comes that isn't on offer yet
    std::string connectingNetwork;               // "": none
    bool isOutdated = false;                     // rebuilt at the next update
};

// Whether the player could take a gift right now.
bool isFreeBonusWaiting();
