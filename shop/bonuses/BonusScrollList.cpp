/*
 * Lists the bonuses that the settings define and that can be had now, and carries out what the
 * player picks. rebuild() asks getWait() about each key and puts those on offer into the slots; a
 * button then leads through performBonus() to a grant, a custom handler, or a visit that
 * BonusChecker verifies. Whatever changes the offer just sets isOutdated, and the next update()
 * rebuilds, so that the bonuses aren't replaced while one of them is being performed. A failed
 * login is asked about again through a message box.
 */
#include "shop/bonuses/BonusScrollList.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/FormatTime.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/BonusPackReward.h"
#include "goods/CommodityManager.h"
#include "media/ImageManager.h"
#include "online/social/SocialHandlerQueue.h"
#include "shop/bonuses/BonusChecker.h"
#include "shop/bonuses/BonusHandler.h"
#include "shop/rewards/MessageBoxFortune.h"
#include "shop/widgets/CommodityWidget.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/ScrollView.h"

#include <algorithm>
#include <cstdint>
#include <set>
#include <utility>

namespace
{
// Addresses that ask for a login before the visit; others are opened at once.
const std::set<std::string> socialAddresses = {"facebook", "twitter", "googleplus"};

// Whether this machine can do what the bonus asks for.
bool isPossible(const JsonDocument& definition)
{
    const Device& device = *Device::instance();
    const std::string address = definition.child("uri").asString();
    // A bonus without an address passes; one whose address gives no link is never offered, as
    // there would be nothing to visit.
    return (address.empty() || !device.getLink(address).empty()) &&
           (address != "facebook" || device.hasFacebookSupport()) &&
           (address != "twitter" || device.hasTwitterSupport()) &&
           (address != "googleplus" || device.hasGooglePlusSupport()) &&
           (definition.child("class").asString() != "bonus_subscribe" || device.canSendMail());
}

// Seconds until a bonus is on offer; nothing when it never will be. A completed one comes again after its timeout, if
// it has one. A clock that was set back does no harm.
std::optional<int64_t> getWait(const std::string& key, const JsonDocument& definition)
{
    if (definition.isEmpty() || !isPossible(definition))
        return std::nullopt;
    // Any other state, also an empty one or "check", counts as on offer, so a visit can be
    // repeated until it is verified.
    if (config().getString(key + "_state") != "completed")
        return 0;
    const JsonNodeRef timeout = definition.child("timeout");
    if (!timeout)
        return std::nullopt;
    // With a timeout of 86400 and a last use 86000 seconds ago, 400 are left. A last use in the
    // future makes this negative, and the bonus is on offer at once.
    const int64_t since = currentTime() - config().getInt(key + "_last_use");
    return since < 0 ? 0 : std::max<int64_t>(timeout.asInt() - since, 0);
}

bool isOnOffer(const std::string& key, const JsonDocument& definition)
{
    // An empty optional doesn't equal 0, so a bonus that never comes is not on offer either.
    return getWait(key, definition) == 0;
}

std::unique_ptr<BonusHandler> createHandler(const JsonDocument& definition)
{
    // Gives null for a class that can't be created as well as for a handler that has nothing to
    // offer. init() has to come before isAvailable(), whose answer may depend on what was read
    // from the definition.
    auto handler = createObject<BonusHandler>(definition.child("class").asString());
    if (handler)
        handler->init(definition.root());
    return handler && handler->isAvailable() ? std::move(handler) : nullptr;
}
}

bool isFreeBonusWaiting()
{
    return std::ranges::any_of(config().getShopBonuses(), [](const std::string& key)
                               { return isOnOffer(key, JsonDocument(config().getString(key))); });
}

BonusScrollList::BonusScrollList(const std::string& name) : Widget(name)
{
    // Subscribed from the construction on, so events can come while there is no container;
    // onEvent() therefore doesn't touch the slots.
    for (const char* event :
         {"event_social_net_connection_success", "event_social_net_connection_fail", "event_shop_bonus_update_buttons"})
        EventDispatcher::instance().subscribe(event, this);
}

void BonusScrollList::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    containerName = getXmlAttribute(element, "container");
    showButtonName = getXmlAttribute(element, "show_btn");
}

void BonusScrollList::willAppear()
{
    connectingNetwork.clear();
    Widget::willAppear();
    // The container is looked for from the parent, so it may stand beside the list; without a name
    // the list holds the slots itself.
    container = containerName.empty() ? this : getParent()->findChild(containerName, true);
    if (auto* const button = showButtonName.empty() ? nullptr : getParent()->findChildOf<JButton>(showButtonName))
        button->delegate = this;
    rebuild();
}

void BonusScrollList::didDisappear()
{
    // The buttons are plain pointers and lead to indices in bonuses, so both go together. Without
    // nextGift, tellWait() leaves the container alone, which is null from here on.
    bonuses.clear();
    buttons.clear();
    nextGift.reset();
    container = nullptr;
    Widget::didDisappear();
}

void BonusScrollList::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    // The flag is cleared before the work, so a change announced during rebuild() isn't lost but
    // leads to another one.
    if (std::exchange(isOutdated, false))
        rebuild();
    tellWait();
}

// While there is no gift, it tells when the next one comes.
void BonusScrollList::tellWait()
{
    if (!nextGift)
        return;
    const int64_t wait = *nextGift - currentTime();
    // When the time has come, the next update() rebuilds; until then the text stays at zero rather
    // than turning negative.
    isOutdated |= wait <= 0;
    setChildText(*container, "next_gift", false, formatTime(std::max<int64_t>(wait, 0)));
}

// What is on offer

void BonusScrollList::rebuild()
{
    // Goes through the settings in their order and fills "free0", "free1" and so on without gaps.
    // Afterwards it shows or hides what depends on the number of gifts.
    bonuses.clear();
    buttons.clear();
    if (!container)
        return;

    nextGift.reset();
    size_t slotCount = 0;
    // Captures slotCount by reference, so it finds the slot that is next at the time of the call.
    const auto findSlot = [&] { return container->findChild("free" + std::to_string(slotCount), true); };
    for (const std::string& key : config().getShopBonuses())
    {
        Bonus bonus = {key, std::make_unique<JsonDocument>(config().getString(key))};
        const std::optional<int64_t> wait = getWait(key, *bonus.definition);
        // Keeps the earliest: at time 1000, waits of 300 and 50 give 1050. An empty wait is
        // neither above 0 nor equal to it, so such a bonus is passed over below.
        if (wait > 0)
            nextGift = std::min(nextGift.value_or(INT64_MAX), currentTime() + *wait);
        if (wait != 0)
            continue;
        // Its timeout has passed, so the old completion is taken back before it is shown again.
        if (config().getString(key + "_state") == "completed")
            setShopBonusState(key, BonusState::Offered);

        // Has to be in the vector before fillSlot(), which ties the button to the last index. If
        // that fails, no button has been tied yet and the entry can go again.
        bonuses.push_back(std::move(bonus));
        Widget* const slot = findSlot();
        if (slot && !fillSlot(*slot, bonuses.back()))
            bonuses.pop_back();    // another one may have its place
        else
            ++slotCount;
    }

    container->setChildVisible("wheel", isFreeSpinWaiting());
    container->setChildVisible("stub_image", slotCount == 0);
    container->setChildVisible("wait", nextGift.has_value());
    if (!showButtonName.empty())
        getParent()->setChildVisible(showButtonName, slotCount != 0);
    // Goes on from the first unused number, to hide slots that an earlier rebuild may have filled.
    for (; Widget* const slot = findSlot(); ++slotCount)
        slot->setConditionVisible(false);
    fitContainer();
}

// It stands in the middle of its parent, as wide as what it shows. What has no room there scrolls, in the width that
// the layout gives: one that cuts the last gift off tells that there are more.
void BonusScrollList::fitContainer()
{
    container->fitToChildren(true);
    if (dynamic_cast<ScrollView*>(container))
    {
        ofRectangle size = container->getOriginalRect();
        float end = 0;
        int count = 0;
        for (const Widget* slot : container->getChildren())
        {
            if (!slot->isVisible())
                continue;
            // The right edge of the furthest visible slot. Slots 100 wide at 0, 110 and 220 end at
            // 320: in a parent 400 wide the list becomes 320 wide, in one of 300 it keeps its
            // original width and scrolls.
            end = std::max(end, slot->getRect().x + slot->getRect().width);
            ++count;
        }
        if (end <= container->getParent()->getBounds().width)
            size.width = end;
        container->setSize(size);
        showStall(count);
    }
    container->getParent()->markLayoutDirty();
}

// The last stall is also for all larger numbers.
void BonusScrollList::showStall(int giftCount)
{
    const auto find = [this](int number) { return getParent()->findChild("stall_" + std::to_string(number), true); };
    // With "stall_1" to "stall_4", two gifts show the second and six show the fourth; none at all
    // shows no stall. The numbers must have no gap, as the first one missing ends the search.
    for (int number = 1; Widget* const stall = find(number); ++number)
        stall->setVisible(number == giftCount || (number < giftCount && !find(number + 1)));
}

bool BonusScrollList::fillSlot(Widget& slot, const Bonus& bonus)
{
    std::string type = toUpper(bonus.get("type"));
    BonusPack* pack = getCommodities()->getBonusPack(bonus.get("id"));
    std::unique_ptr<BonusHandler> handler;
    if (type == "CUSTOM")
    {
        // A custom bonus takes pack, icon and texts from its handler. Without a usable handler it
        // fails here, before the slot is changed, so the next bonus can have the slot.
        handler = createHandler(*bonus.definition);
        if (!handler)
            return false;
        pack = handler->getBonusPack();
        type = handler->getIconName();
    }
    slot.setConditionVisible(true);
    setChildText(slot, "price", true, handler ? handler->getButtonText() : "SHOP_BONUS_BTN_" + type);
    setChildText(slot, "desc", true, handler ? handler->getDescText() : "SHOP_BONUS_DESC_" + type);
    if (Widget* const box = slot.findChild("box", true))
        BonusPackWidget::setContents(*box, pack, false);
    setChildImage(slot, "free_icon", getIcon(type));
    if (auto* const button = slot.findChildOf<JButton>("btn"))
    {
        button->delegate = this;
        // The bonus being filled in is the last one in the vector.
        buttons[button] = bonuses.size() - 1;
    }
    return true;
}

std::string BonusScrollList::getIcon(const std::string& type)
{
    // The property may name another picture; without it the type itself is the name. A picture
    // that isn't there gives way to a general one.
    const std::string picture = getPropertyOr(this, "ICON_" + type, type);
    const ImageManager* const images = getImageManager();
    return images && images->hasImage(picture) ? picture : "shop_money/sign_viewads.png";
}

// What the player does for one

void BonusScrollList::buttonClicked(JButton* button)
{
    // This button isn't tied to a bonus: it scrolls back to the first gift.
    if (button->getName() == showButtonName)
    {
        auto* const list = dynamic_cast<ScrollView*>(container);
        if (Widget* const first = list ? list->findChild("free0", true) : nullptr)
            list->scrollToChild(first);
        return;
    }
    const auto pressed = buttons.find(button);
    // After a change the entries are stale until the next update(), so a second press in the same
    // frame does nothing.
    if (pressed == buttons.end() || isOutdated)
        return;
    const Bonus& bonus = bonuses[pressed->second];
    const std::string className = bonus.get("class");
    sendTextEvent("event_inapp_offer_click", this, (className.empty() ? "" : className + "_") + bonus.get("uri"));
    performBonus(bonus);
}

void BonusScrollList::performBonus(const Bonus& bonus)
{
    const std::string action = bonus.get("action");
    // Asked again, because the state in the settings may have changed since the list was built.
    if (!isOnOffer(bonus.key, *bonus.definition))
        return;
    if (bonus.get("type") == "custom")
    {
        // A fresh handler, which lives no longer than this call.
        if (const std::unique_ptr<BonusHandler> handler = createHandler(*bonus.definition))
            handler->perform(bonus.key);
        return;
    }
    if (action == "checked")
        return visit(bonus);

    // Completed before anything is opened or granted, so the bonus can't be taken twice. With the
    // action "server" nothing is granted here.
    setShopBonusState(bonus.key, BonusState::Completed, action == "timed");
    isOutdated = true;
    if (const std::string address = bonus.get("uri"); !address.empty())
        Device::instance()->openURL(address);
    if (action != "server")
        grant(bonus);
}

void BonusScrollList::grant(const Bonus& bonus)
{
    BonusPack* const pack = getCommodities()->getBonusPack(bonus.get("id"));
    if (!pack)
        return;
    // A label that the pack already has is kept.
    if (pack->stat.empty())
        pack->stat = bonus.get("action") == "timed" ? "shop_bonus_timed" : "shop_bonus_onetime";
    showBonusPackReward(nullptr, pack, "SHOP_BONUS_MESSAGEBOX_" + toUpper(bonus.get("type")), nullptr);
}

// The reward comes once the visit is verified.
void BonusScrollList::visit(const Bonus& bonus)
{
    // Set before the login, and it stays if that fails. "check" still counts as on offer, so the
    // player can press the button again.
    setShopBonusState(bonus.key, BonusState::Check);
    const std::string address = bonus.get("uri");
    if (socialAddresses.contains(address) && !isSocialNetworkLoggedIn(address))
        return connect(address);
    Device::instance()->openURL(Device::instance()->getLink(address));
    if (BonusChecker* const checker = getBonusChecker())
        checker->init();
}

// Networks

void BonusScrollList::connect(const std::string& network)
{
    connectingNetwork.clear();    // the end of a login before this one says nothing about it
    getSocialQueue()->giveUpLogin(network);
    connectingNetwork = network;
    connectSocialNetwork(network);
}

bool BonusScrollList::onEvent(const Event& event)
{
    // Login events matter just while this list waits for one; those caused by other screens are
    // passed over. The event is left to other listeners in every case.
    const auto* const network = event.data.as<std::string>();
    if (event.name == "event_shop_bonus_update_buttons")
        isOutdated = true;
    else if (network && !connectingNetwork.empty())
        onConnected(*network, event.name == "event_social_net_connection_success");
    return false;
}

void BonusScrollList::onConnected(const std::string& network, bool success)
{
    connectingNetwork.clear();
    if (!socialAddresses.contains(network))
        return;
    if (!success)
    {
        connectingNetwork = network;    // to try again
        const std::string question = "MESSAGEBOX_" + toUpper(network) + "_CONNECT_ERROR";
        showMessageBox(this, 0, question, "MESSAGEBOX_YES", "MESSAGEBOX_NO");
        return;
    }
    // The second half of visit(), which stopped at the login.
    Device::instance()->openURL(Device::instance()->getLink(network));
    if (BonusChecker* const checker = getBonusChecker())
        checker->init();
}

void BonusScrollList::dialogClosed(Dialog* dialog, DialogTag)
{
    // Emptied whatever the answer is, so a "no" ends the waiting.
    const std::string network = std::exchange(connectingNetwork, "");
    if (getAnswer(dialog) == JMessageBox::LeftButton && !network.empty())
        connect(network);
}
