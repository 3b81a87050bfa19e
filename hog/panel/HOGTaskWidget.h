#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"

#include <memory>

class HOGBoardController;
class HOGGame;
class HOGImageLayer;
class HOGItemObject;
class HOGLayer;
class HOGTaskItem;

// "HOGTaskWidget": what is to be found, and the judge of what was. Its child "mode_page" has a page for each way of
// asking, "mode_1" (words), "mode_2" (outlines) and "mode_4" (recipes), and each page a "board".
class HOGTaskWidget : public Widget, public EventListener, public DialogDelegate
{
public:
    using Widget::Widget;

    void willAppear() override;
    void willDisappear() override;
    bool onEvent(const Event& event) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool touchDown(const ofPoint& point) override;    // nothing can be found behind the list

private:
    void selectModePage();
    void fillBoard();
    HOGItemObject* firstWaitingObject() const;    // that is not listed yet, for lack of room
    void onItemClicked(HOGLayer& layer);
    void onItemLanded(Widget* widget);
    void replaceItem(HOGTaskItem* item);
    void checkCompletion();
    void showWinBox();
    void showHint();
    HOGImageLayer* pickHintTarget(Widget& screen) const;

    std::shared_ptr<HOGGame> game;          // while on screen
    HOGBoardController* board = nullptr;    // of the page that shows
    int flightsInProgress = 0;
};
