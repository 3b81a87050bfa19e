/*
 * Lists the things of the current task in the cells of one board and follows each from tap to win.
 * A tap on a listed thing marks it found and starts a flight; its landing makes the item hide or
 * fade, and the event the item sends afterwards refills the cell or leads to the check for the
 * end. Game and board are set when the widget appears, and the event handlers rely on both.
 */
#include "hog/panel/HOGTaskWidget.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "goods/CommodityManager.h"
#include "hog/model/HOGGameMng.h"
#include "hog/panel/EfxHint.h"
#include "hog/panel/HOGBoardController.h"
#include "hog/panel/HOGTaskItem.h"
#include "hog/scene/HOGFlyData.h"
#include "hog/scene/HOGImageLayer.h"
#include "media/sound/SoundManager.h"
#include "playfield/widgets/PageController.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

#include <algorithm>
#include <functional>

namespace
{
constexpr DialogTag winTag = 1;
constexpr int hintZ = 10100;    // above all
}

void HOGTaskWidget::willAppear()
{
    game = getHOGGames()->getCurrentGame();
    // A flight of an earlier visit never lands, as HOGFlyController drops its movers when it
    // disappears, so the count starts afresh.
    flightsInProgress = 0;
    Widget::willAppear();
    selectModePage();
    fillBoard();
    for (const char* event :
         {"e_clicked_item", "e_fly_item_finish", "e_item_hide", "e_item_disabled", "e_hog_show_hint"})
        EventDispatcher::instance().subscribe(event, this);
    // All things may have been found already on an earlier visit, and then no item event would
    // come to trigger this check.
    checkCompletion();
}

void HOGTaskWidget::willDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

void HOGTaskWidget::selectModePage()
{
    // Cleared first, so that a missing page leaves no board of another mode behind; fillBoard and
    // onEvent then do nothing.
    board = nullptr;
    auto* pages = findChildOf<PageController>("mode_page");
    if (!pages || !game)
        return;
    const std::string name = "mode_" + intToString(game->task.getMode());
    pages->setPage(name);
    if (Widget* page = pages->findChild(name))
        board = page->findChildOf<HOGBoardController>("board");
}

// Whether a found thing may take one of the free cells. It leaves those that are needed for what is still to be found,
// and goes as soon as anything waits for its turn; one of which only a picture flew away leaves no more than the last.
static bool staysListed(const HOGItemObject& found, int freeCells, int toFind, bool isAnyWaiting)
{
    // With three left to find and one free cell, min(3, 1) is 1 and the thing goes; with two free
    // cells it stays.
    if (!found.flyFile.empty())
        return freeCells > std::min(toFind, 1);
    return found.onBoard && !isAnyWaiting && freeCells > toFind;
}

void HOGTaskWidget::fillBoard()
{
    if (!board)
        return;
    const auto& items = game->task.getActiveItems();
    // Counts the unfound things that have no cell yet, and falls as they get one. Take three
    // cells, and A and D, found, listed before and without a flyFile, ahead of unfound B and C
    // that were listed too: A stays since 3 > 2, but D goes since 2 > 2 fails, which leaves two
    // cells for B and C.
    int toFind = static_cast<int>(std::ranges::count_if(items, std::not_fn(&HOGObject::isFound)));
    const bool isAnyWaiting =
        std::ranges::any_of(items, [](const HOGItemObject* item) { return !item->isFound() && !item->onBoard; });
    int cell = 0;
    for (HOGItemObject* object : items)
    {
        const int freeCells = board->capacity() - cell;
        if (freeCells == 0)
            return;
        if (object->isFound() && !staysListed(*object, freeCells, toFind, isAnyWaiting))
        {
            object->onBoard = false;
            continue;
        }
        board->addObject(cell++, object);
        toFind -= !object->isFound();
    }
}

HOGItemObject* HOGTaskWidget::firstWaitingObject() const
{
    const auto& items = game->task.getActiveItems();
    const auto waits = [this](const HOGItemObject* item) { return !item->isFound() && !board->findItem(item); };
    const auto waiting = std::ranges::find_if(items, waits);
    return waiting == items.end() ? nullptr : *waiting;
}

bool HOGTaskWidget::onEvent(const Event& event)
{
    if (!game || !board)
        return false;
    if (event.name == "e_clicked_item")
    {
        if (auto* layer = event.sender.as<HOGLayer>())
            onItemClicked(*layer);
    }
    else if (event.name == "e_fly_item_finish")
    {
        if (const auto* flight = event.data.as<HOGFlyData>())
            onItemLanded(flight->destinationWidget.get());
    }
    else if (event.name == "e_hog_show_hint")
        showHint();
    else
    {
        const auto* data = event.data.as<HOGTaskItem::EventItemData>();
        if (event.name == "e_item_hide" && data)
            replaceItem(data->item.get());
        checkCompletion();
    }
    return false;
}

bool HOGTaskWidget::touchDown(const ofPoint& point)
{
    return Widget::touchDown(point) || containsPoint(point);
}

void HOGTaskWidget::onItemClicked(HOGLayer& layer)
{
    // Null for scenery and for linked objects of another class, so such taps end here, like those
    // on things already found or not listed.
    auto* object = dynamic_cast<HOGItemObject*>(layer.getLinkedObject());
    HOGTaskItem* item = object && !object->isFound() ? board->findItem(object) : nullptr;
    if (!item)
        return;

    // Marked and saved before the flight starts, so that leaving in the middle of it does not lose
    // the find.
    game->task.markFound(*object);
    getHOGGames()->saveGame(*game);
    // Taken while the layer is still in the scene, since the flight may remove it from its parent.
    const ofPoint start = layer.getGlobalTransform().transformPoint(layer.getBounds().getCenter());
    HOGFlyData flight{item->getGlobalTransform().transformPoint({}), start, &layer, item};
    ++flightsInProgress;
    sendEvent("e_fly_item_start", this, &flight);
    playSoundIfEnabled("hog_find_item");
}

void HOGTaskWidget::onItemLanded(Widget* widget)
{
    auto* item = dynamic_cast<HOGTaskItem*>(widget);
    if (!item)
        return;
    flightsInProgress = std::max(flightsInProgress - 1, 0);
    // With three cells and five things, two wait at the first landing, so that item hides and its
    // cell is refilled. Once nothing waits, a landed item keeps its cell.
    if (firstWaitingObject())
        item->hide();
    else
        item->disable();
}

void HOGTaskWidget::replaceItem(HOGTaskItem* item)
{
    if (!item)
        return;
    HOGItemObject* next = firstWaitingObject();
    const int cell = item->index;
    board->removeItem(item);
    board->addObject(cell, next);
}

// The end

void HOGTaskWidget::checkCompletion()
{
    // allFound() holds from the last tap on, while that thing still flies, so the flights have to
    // be counted as well.
    if (!game || !game->task.isActive() || flightsInProgress > 0 || !game->task.allFound())
        return;
    // Comes before finish(), because the reward is counted from the active items; the save
    // afterwards stores the finished state.
    showWinBox();
    game->task.finish();
    getHOGGames()->saveGame(*game);
}

void HOGTaskWidget::showWinBox()
{
    const HOGBoxInfo& info = game->completeBox;
    JMessageBox* box =
        showMessageBoxOfType(info.file.empty() ? "/message_box/message_box_hog_win.xml" : info.file, this, winTag,
                             info.message.empty() ? "HOG_WIN_MSG" : info.message, "MESSAGEBOX_CONTINUE");
    if (!info.reward)
        return;

    // Paid even if no box opened. A factor of 5 with 12 active items gives 60.
    const uint32_t reward = config().getInt("hog_win_reward_factor") * game->task.getActiveItems().size();
    if (box)
        box->setPrice(unsignedToString(reward));
    if (Commodity* mana = findCommodity("mana"))
        mana->add(reward, false);
}

void HOGTaskWidget::dialogClosed(Dialog*, DialogTag tag)
{
    if (tag == winTag)
        Application::instance()->handleCommand("layout", {"back"});
}

// Hints

void HOGTaskWidget::showHint()
{
    Widget* root = this;
    while (root->getParent())
        root = root->getParent();
    HOGImageLayer* target = pickHintTarget(*root);
    if (!target)
        return;
    EfxHint* hint = root->adopt(std::make_unique<EfxHint>(*target), hintZ);
    hint->willAppear();
    hint->didAppear();
    sendEvent("e_hog_on_hint_used", this);
    playSoundIfEnabled("hog_use_hint");
}

// showHint puts each hint right under the root, so the direct children are enough to look at.
static bool isHintOnItsWay(const Widget& screen, const HOGImageLayer* layer)
{
    const auto fliesThere = [layer](const Widget* child)
    {
        const auto* const hint = dynamic_cast<const EfxHint*>(child);
        return hint && hint->getTarget() == layer;
    };
    return std::ranges::any_of(screen.getChildren(), fliesThere);
}

// Any of those that are listed, lie in the picture and have no hint yet.
HOGImageLayer* HOGTaskWidget::pickHintTarget(Widget& screen) const
{
    std::vector<HOGImageLayer*> targets;
    Widget* const picture = screen.findChild("hog_level", true);
    for (const auto& [object, item] : board->getItems())
    {
        auto* layer = picture ? picture->findChildOf<HOGImageLayer>(object->name, false) : nullptr;
        // Both hint tests are needed: one sees a glow already on the layer, the other an EfxHint
        // on the screen that has this layer as its target.
        if (layer && object->state == HOGObject::ToFind && !layer->hasHintEffect() && !isHintOnItsWay(screen, layer))
            targets.push_back(layer);
    }
    return targets.empty() ? nullptr : pickRandom(targets);
}
