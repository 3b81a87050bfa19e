/*
 * Builds the log anew at each appearance, from the reactions of the current game and the news,
 * merged by time. The rows live only while the log is shown and are dropped when it disappears. A
 * tap on a reaction comes back through buttonClicked, which hands it to a share box. Once the log
 * has appeared, the news count as read.
 */
#include "playfield/log/ReactionLogWidget.h"

#include "core/Config.h"
#include "core/DataPath.h"
#include "core/Device.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "goods/NotificationMng.h"
#include "media/ImageLoaderThread.h"
#include "playfield/log/NotificationLogItem.h"
#include "playfield/log/ReactionLogItem.h"

#include <algorithm>

void ReactionLogWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    ScrollView::loadFromXml(basePath, element);
    reactionRowFile = resolveDataPath(basePath, getXmlAttribute(element, "reaction_item_xml"));
    notificationRowFile = resolveDataPath(basePath, getXmlAttribute(element, "notification_item_xml"));
}

void ReactionLogWidget::loadResources(bool asynchronous)
{
    ScrollView::loadResources(asynchronous);
    if (const NotificationMng* const notifications = getNotifications(); notifications && asynchronous)
        for (const auto& notification : notifications->getNotifications())
            preloadImage(notification->icon);
}

void ReactionLogWidget::willAppear()
{
    removeAllChildren();
    // The rows must exist before the base class runs, so that it meets them as children; scrolling
    // to the end comes last because it needs their sizes.
    buildRows();
    ScrollView::willAppear();
    showNewest();
}

void ReactionLogWidget::didAppear()
{
    ScrollView::didAppear();
    if (NotificationMng* notifications = getNotifications())
    {
        notifications->newInLogCount = 0;
        notifications->save();
    }
}

void ReactionLogWidget::didDisappear()
{
    ScrollView::didDisappear();
    removeAllChildren();
}

static bool isForAdults(const Game& game, const LogicReactionInfo& reaction)
{
    const auto isHidden = [&game](const std::string& element) { return game.isHidden(element); };
    // One hidden element on either side is enough to leave the whole reaction out.
    return std::ranges::any_of(reaction.source.names, isHidden) || std::ranges::any_of(reaction.result.names, isHidden);
}

void ReactionLogWidget::buildRows()
{
    // These pointers are borrowed from the game and the news and are used only within this method.
    std::vector<const TimeHolder*> entries;
    const GameFlow* flow = gameFlow();
    if (const Game* game = flow ? flow->getCurrentGame() : nullptr)
        for (const Game::ReactionInfo& reaction : game->reactionLog)
            if (!isForAdults(*game, reaction))
                entries.push_back(&reaction);
    if (const NotificationMng* notifications = getNotifications())
        for (const auto& notification : notifications->getNotifications())
            entries.push_back(notification.get());
    // The sort is stable, so at equal times reactions stay before news, in the order they were
    // collected.
    std::stable_sort(entries.begin(), entries.end(),
                     [](const TimeHolder* a, const TimeHolder* b) { return a->getTime() < b->getTime(); });

    for (const TimeHolder* entry : entries)
        if (const auto* reaction = dynamic_cast<const LogicReactionInfo*>(entry))
            addReactionItem(*reaction);
        else if (const auto* notification = dynamic_cast<const NotificationInfo*>(entry))
            adopt(std::make_unique<NotificationLogItem>(notificationRowFile, *notification));
    if (Widget* panel = getParent())
        panel->setChildVisible("log_empty", entries.empty());
}

void ReactionLogWidget::addReactionItem(const LogicReactionInfo& reaction)
{
    auto* const row = adopt(std::make_unique<ReactionLogItem>(reactionRowFile, reaction));
    const ofRectangle& rect = row->getRect();
    const float knot = 15;    // between the panels: it reaches into this one
    // In a log 655 wide the right edge may reach 640. A row at 40 that is 620 wide moves to 20,
    // while one that is 500 wide stays at 40.
    row->setPositionXY(std::min(rect.x, getBounds().width - knot - rect.width), rect.y);    // three results need room
    row->delegate = this;
    row->options = 0;    // it stands still under the finger, which may be about to scroll
    row->enabled = Device::instance()->hasSocialSupport() && !config().getBool("social_net_config_hidden");
}

void ReactionLogWidget::buttonClicked(JButton* button)
{
    const auto* const row = dynamic_cast<ReactionLogItem*>(button);
    if (!row)
        return;
    // Made at the first tap and kept, so later taps use the same box.
    if (!shareBox)
        shareBox = std::make_unique<MessageBoxShareReaction>();
    shareBox->offer(row->getReaction());
}

void ReactionLogWidget::showNewest()
{
    fitToChildren(false);
    const float height = getBounds().height;
    // With a height of 584, rows of 900 in all are shifted to -316 and end at the lower edge. Rows
    // of 300 would give 284, which is cut to 0, so a short log starts at the top.
    content->setPositionXY(0, std::min(0.0f, height - content->getBounds().height));
}
