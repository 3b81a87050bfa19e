#include "playfield/puzzle/PuzzleUndoWidget.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/GameType.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/puzzle/PuzzleGame.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "media/sound/SoundManager.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace
{
uint32_t getAmount(const std::string& name)
{
    const Commodity* good = findCommodity(name);
    return good ? good->getAmount() : 0;
}

bool isUndoPaid()
{
    return isFreeToPlay(Device::instance()->getGameType());
}

PuzzleGame* getPuzzle()
{
    return dynamic_cast<PuzzleGame*>(gameFlow()->getCurrentGame());
}
}

void PuzzleUndoWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    if (const std::string key = getXmlAttribute(element, "price"); !key.empty())
        price = config().getInt(key);
    quantity = getXmlAttributeInt(element, "qty", quantity);
    buyText = getXmlAttribute(element, "msg_buy", buyText);
    noManaText = getXmlAttribute(element, "msg_no_mana", noManaText);
}

void PuzzleUndoWidget::willAppear()
{
    Widget::willAppear();
    answerWhileShown("undo");
    refresh();
}

void PuzzleUndoWidget::refresh()
{
    const std::pair<std::string, bool> buttons[] = {{"undo", canUndo()}, {"undo_d", !canUndo()}};
    for (const auto& [name, visible] : buttons)
    {
        Widget* button = findChild(name, true);
        if (!button)
            continue;
        button->setVisible(visible);
        setChildText(*button, "count", false, intToString(undoCount()));
        button->setChildVisible("count", true);
    }
}

bool PuzzleUndoWidget::canUndo() const
{
    const PuzzleGame* puzzle = getPuzzle();
    return puzzle && !puzzle->reactionLog.empty();
}

int PuzzleUndoWidget::undoCount() const
{
    return isUndoPaid() ? getAmount("undo1") : 1;
}

bool PuzzleUndoWidget::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name == "noting_undo")
    {
        playSoundIfEnabled("no");
        showMessageBox(nullptr, 0, "PUZ_NOTING_UNDO", "CONTINUE");
    }
    if (name != "undo")
        return false;

    if (!canUndo() || undoCount() < 1)
        offerPurchase();
    else
    {
        doUndo();
        changeLayout("UndoLayout");
    }
    return true;
}

void PuzzleUndoWidget::doUndo()
{
    getPuzzle()->undoLastReaction();
    chargeUndo();
    sendEvent("event_puzzle_undo_use", this);
    playSoundIfEnabled("hint");
}

void PuzzleUndoWidget::chargeUndo()
{
    Commodity* undo = findCommodity("undo1");
    if (!isUndoPaid() || !undo || undo->getAmount() < 1)
        return;
    undo->spend(1);
    refresh();
    sendEvent("event_hint_use", this, undo);
}

// Buying more

uint32_t PuzzleUndoWidget::getTotalPrice() const
{
    return std::max(price, 0) * std::max(quantity, 0);
}

static void switchStatusBarPane(PuzzleUndoWidget* sender, const std::string& pane)
{
    std::vector<std::string> words = {pane};
    sendEvent("e_sb_change_pane", sender, &words);
}

void PuzzleUndoWidget::offerPurchase()
{
    if (!isUndoPaid() || getAmount("undo1") > 0)
        return;

    sale.offer({.price = getTotalPrice(),
                .question = formatString(localizedText(buyText), quantity),
                .noManaText = noManaText,
                .onPaid = [this] { addUndos(); },
                .onClosed = [this] { switchStatusBarPane(this, "main"); }});
    switchStatusBarPane(this, "mana");
}

void PuzzleUndoWidget::addUndos()
{
    if (Commodity* undo = findCommodity("undo1"))
        undo->add(std::max(quantity, 0), false);
    refresh();
}
