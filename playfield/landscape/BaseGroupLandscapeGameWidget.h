#pragma once

#include "core/EventDispatcher.h"
#include "playfield/landscape/ElementDragLandscape.h"
#include "playfield/landscape/TableSide.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/PaneControllerWidget.h"

#include <array>
#include <deque>
#include <string>

class BaseGroupLandscapeWidgetElements;
class GroupLandscapeWidgetGroups;

// The table on which the player combines elements. Its two sides, the panes "left" and "right", each show the player's
// groups or the elements of one of them.
//
// What needs several movements of the panes, one after another, waits in a queue of actions that goes on whenever they
// have come to rest.
class BaseGroupLandscapeGameWidget : public Widget,
                                     public ElementImageDelegate,
                                     public JButtonDelegate,
                                     public EventListener,
                                     public PaneControllerWidgetDelegate
{
public:
    enum Side
    {
        Left = 0,
        Right = 1
    };

    explicit BaseGroupLandscapeGameWidget(const std::string& name = "") : Widget(name) {}
    ~BaseGroupLandscapeGameWidget() override { removeAllChildren(); }    // as long as their icons can tell it

    virtual bool isHomeView() const = 0;    // nothing is open
    // One step on the way to showing the group, or none, in that side; true once it is there.
    virtual bool stepTowardsGroup(int side, const std::string& group, bool atOnce) = 0;
    virtual void showGroupsInPanes(const std::string& left, const std::string& right, bool atOnce) = 0;
    virtual void showHintPair(const Game::ElementInfo& first, const Game::ElementInfo& second) = 0;

    void openGroup(GroupLandscapeWidgetGroups* groups, const std::string& group, bool atOnce);
    void closeGroup(BaseGroupLandscapeWidgetElements* elements, const std::string& group, bool atOnce);
    void openGroupAtOnce(int side, const std::string& group);    // also when the side shows something else
    void showGroupsAtOnce();                                     // in both sides, in place of a log or a search
    void showPane(int side, const std::string& pane, const std::string& transition = "");
    PaneControllerWidget* getPane(int side) const { return sides[side].pane; }
    bool isAnimating() const;

    // For the queue
    void closeAllGroups();
    void queueGroupOpening(bool openLeft, const std::string& leftGroup, bool openRight, const std::string& rightGroup);
    void queueElementSelection(const std::string& element, int side);

    BaseElementImage* getSelectedElement() const { return hand.getSelected(); }
    void selectElement(BaseElementImage* image);    // null: none
    void deselect() { hand.deselect(); }
    bool tryReaction(BaseElementImage* first, BaseElementImage* second);    // whether their reaction opens; may be null
    BaseElementImage* findElementUnder(Widget& copy, float& overlap) const;
    bool openFoundElement(BaseElementImage* image);                         // its group, when it was tapped in a search
    void forgetElementsOf(Widget& pane) { hand.forgetElementsOf(pane); }    // its icons are about to go
    void clearTransientState() { hand.clearTransientState(); }              // nothing is dragged or selected any more

    void willAppear() override;
    void didDisappear() override;
    void resetTouches() override;
    void touchCancelled(const ofPoint& point) override;
    void update(double elapsedMs) override;
    void onElementPressed(BaseElementImage* image, const ofPoint& point) override { hand.press(*image, point); }
    void onElementDragged(BaseElementImage*, const ofPoint& point) override { hand.move(point); }
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override { hand.release(*image, point); }
    void buttonClicked(JButton* button) override;    // of the searches
    bool onEvent(const Event& event) override;
    void onPaneChanged() override;

protected:
    struct SideAction
    {
        bool open = false;
        std::string group;      // "": none is to be open
        std::string element;    // to react, or to be selected
    };
    struct PendingAction
    {
        std::array<SideAction, 2> sides;
        bool react = false;
    };

    void queueAction(const PendingAction& action) { pendingActions.push_back(action); }
    void showGroupInPane(int side, const std::string& group, bool atOnce);    // in place of another one
    void showGroupWithElement(int side, const std::string& group, const std::string& element);    // for a hint

    std::array<TableSide, 2> sides;

private:
    JButton* findSearchButton(int side);
    bool showsSearch(int side) const;
    bool runPendingAction();    // whether nothing of it is left
    bool tryReactionByNames(const std::string& left, const std::string& right);
    void selectElementByName(int side, const std::string& element);
    void endHintPresentation();

    ElementDragLandscape hand{*this};
    int selectionSide = Left;
    std::deque<PendingAction> pendingActions;
    JButton inputBlocker;    // over the whole screen while a hint plays
};
