/*
 * Brings goods that play earns by itself. The constructor reads the list of presents once; an
 * appearance then subscribes to the events they wait for and at once tries those tied to a game.
 * Both ways end in givePresent, which keeps its counters and one-time marks in the config, outside
 * the widget, and leaves it to give to add the good and tell the log. FirstVisitBonus stands
 * apart: it offers a whole pack and remembers that in a setting of its own.
 */
#include "playfield/log/CommodityPresenter.h"

#include "core/Config.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "goods/BonusPackReward.h"
#include "goods/CommodityManager.h"
#include "goods/NotificationMng.h"

static PresentInfo readPresent(const TiXmlElement& element)
{
    PresentInfo present;
    present.infoID = getXmlAttribute(&element, "infoID");
    present.gameType = getXmlAttribute(&element, "gameType");
    present.enabled = getXmlAttributeInt(&element, "enabled", 1) != 0;
    present.format = getXmlAttribute(&element, "format");
    present.name = getXmlAttribute(&element, "name");
    present.title = getXmlAttribute(&element, "title");
    present.icon = getXmlAttribute(&element, "icon");
    present.rewards = getXmlAttribute(&element, "rewards");
    present.quantity = getXmlAttributeInt(&element, "quantity");
    present.event = getXmlAttribute(&element, "event");
    present.openedNumber = getXmlAttributeInt(&element, "openedNumber");
    present.gameID = getXmlAttribute(&element, "gameID");
    return present;
}

CommodityPresenter::CommodityPresenter() : Widget("CommodityPresenter")
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, getDataPath("data/present.xml")))
        return;
    const TiXmlElement* root = document.RootElement();
    for (auto* element : getXmlChildren(root, "present"))
        presents.push_back(readPresent(*element));
}

void CommodityPresenter::willAppear()
{
    Widget::willAppear();
    for (const PresentInfo& present : presents)
    {
        if (present.enabled)
            hearWhileShown({present.event});
        // A present tied to a game need not wait for an event: it is tried at every appearance,
        // and its mark in the config keeps it from coming twice.
        if (!present.gameID.empty())
            givePresent(present);
    }
}

bool CommodityPresenter::onEvent(const Event& event)
{
    const auto* element = event.data.as<Game::ElementInfo>();
    const auto* game = event.sender.as<Game>();
    if ((element && element->initial) || (game && game->isLoading()))
        return false;    // neither what a game begins with nor what it remembers is a find
    for (const PresentInfo& present : presents)
        if (present.enabled && present.event == event.name)
            givePresent(present);
    return false;
}

void CommodityPresenter::givePresent(const PresentInfo& present)
{
    const GameFlow& flow = *gameFlow();
    const Game* game = flow.getCurrentGame();
    if (!game || present.gameType != game->getGameType())
        return;

    const bool canGive = present.quantity > 0 && getCommodities()->getCommodity(present.rewards);
    if (!present.gameID.empty())
    {
        const std::string key = formatString("reward_commodity_%s_for_game_%s", present.rewards, present.gameID);
        // The mark is set only after giving, so a present that is refused here can still come at a
        // later appearance.
        if (!canGive || config().getInt(key) != 0 || flow.getCurrentGameName() != present.gameID)
            return;
        give(present, 1);
        config().setInt(key, 1);
        return;
    }

    const std::string key = formatString("reward_commodity_%s", present.rewards);
    // With openedNumber 10 and quantity 5, a stored 9 becomes 10: that pays once, 5 in all, and
    // stores 0. A stored 23 becomes 24, which pays twice, 10 in all, and leaves 4 towards the
    // next.
    unsigned count = config().getInt(key) + 1;
    if (canGive && present.openedNumber != 0 && count >= present.openedNumber)
    {
        give(present, static_cast<int>(count / present.openedNumber));
        count %= present.openedNumber;
    }
    config().setInt(key, count);
}

void CommodityPresenter::give(const PresentInfo& present, int times)
{
    // The good is not checked for null here: givePresent comes this way only after canGive has
    // found it.
    getCommodities()->getCommodity(present.rewards)->add(present.quantity * times, false);
    NotificationMng* notifications = getNotifications();
    const bool canTell =
        !present.format.empty() && !present.name.empty() && !present.title.empty() && !present.icon.empty();
    if (notifications && canTell)
        notifications->addNotification(
            std::make_unique<NotificationInfo3>(present.format, present.title, present.name, present.icon));
}

void FirstVisitBonus::willAppear()
{
    Widget::willAppear();
    const std::string setting = getPropertyOr(this, "cfg_id", ""), packName = getPropertyOr(this, "pack_id", "");
    if (setting.empty() || packName.empty() || config().getBool(setting))
        return;
    BonusPack* pack = getCommodities()->getBonusPack(packName);
    if (!pack)
        return;

    if (pack->stat.empty())
        pack->stat = "first_visit_bonus";
    // The setting is written only when the call reports success; otherwise the bonus is tried
    // again at the next appearance.
    if (showBonusPackReward(pack, nullptr, getPropertyOr(this, "desc", ""), nullptr))
        config().setBool(setting, true);
}
