#pragma once

#include "goods/ManaSale.h"
#include "ui/CommandHandler.h"

#include <string>

class Commodity;
class PuzzleGame;

// "PuzzleUndoWidget": takes reactions of a puzzle back. Its child "undo" shows while there is one to take back,
// "undo_d" while there is none; either may hold a text "count". Their commands "undo" and "noting_undo" go to the
// handler "undo". Where undoing costs something, more of it can be bought: <PuzzleUndoWidget price="price_shop_undo"
// qty="5" msg_buy="PUZ_UNDO_BUY" msg_no_mana="ENOUGH_MANA"/>
class PuzzleUndoWidget : public Widget, public CommandHandler
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    void refresh();
    int undoCount() const;
    bool canUndo() const;
    void doUndo();
    void chargeUndo();
    void offerPurchase();
    void addUndos();
    uint32_t getTotalPrice() const;

    int price = 1;    // of one, in mana
    int quantity = 10;
    std::string buyText, noManaText;
    ManaSale sale;
};
