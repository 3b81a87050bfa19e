#pragma once

#include "core/EventDispatcher.h"
#include "game/widgets/BaseElementImage.h"
#include "playfield/GhostOffer.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/PaneControllerWidget.h"

#include <array>
#include <deque>
#include <string>

class AlphabetWidget;
class BaseGroupLandscapeWidgetElements;
class GroupLandscapeWidgetGroups;

// The table on which the player combines elements. Its two sides, the panes "left" and "right", each show the player's
// groups or the elements of one of them. An element is dragged onto another one, or both are tapped.
//
// Presses, drags and drops of all elements arrive here (ElementDrag.cpp has that part). What needs several movements
// of the panes, one after another, waits in a queue of actions that goes on whenever they have come to rest.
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
    void showGroupsAtOnce();                                            // in both sides, in place of a log or a search
    void showPane(int side, const std::string& pane, const std::string& transition = "");
    PaneControllerWidget* getPane(int side) const { return sides[side].pane; }
    bool isAnimating() const;

    // For the queue
    void closeAllGroups();
    void queueGroupOpening(bool openLeft, const std::string& leftGroup, bool openRight, const std::string& rightGroup);
    void queueElementSelection(const std::string& element, int side);

    BaseElementImage* getSelectedElement() const { return selectedElement.get(); }
    void selectElement(BaseElementImage* image);
    void deselect();
    bool tryReaction(BaseElementImage* first, BaseElementImage* second);    // whether their reaction opens; may be null
    void forgetElementsOf(Widget& pane);                                    // its icons are about to go
    void clearTransientState();                                             // nothing is dragged or selected any more

    void willAppear() override;
    void didDisappear() override;
    void resetTouches() override;
    void touchCancelled(const ofPoint& point) override;
    void update(double elapsedMs) override;
    void onElementPressed(BaseElementImage* image, const ofPoint& point) override;
    void onElementDragged(BaseElementImage* image, const ofPoint& point) override;
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override;
    void buttonClicked(JButton* button) override;    // of the searches
    bool onEvent(const Event& event) override;
    void onPaneChanged() override { endDrag(); }

protected:
    struct SidePane
    {
        PaneControllerWidget* pane = nullptr;
        GroupLandscapeWidgetGroups* groups = nullptr;    // in its pane "game", like the next
        BaseGroupLandscapeWidgetElements* elements = nullptr;
    };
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
    static std::string getOpenGroup(const SidePane& side);                    // "" for none
    void showGroupInPane(int side, const std::string& group, bool atOnce);    // in place of another one
    void showGroupWithElement(int side, const std::string& group, const std::string& element);    // for a hint

    std::array<SidePane, 2> sides;

private:
    void bindPane(int side);
    void unbindPanes();
    GroupLandscapeWidgetGroups* groupListOf(const BaseGroupLandscapeWidgetElements* elements) const;
    BaseGroupLandscapeWidgetElements* elementPaneOf(const GroupLandscapeWidgetGroups* groups) const;
    JButton* findSearchButton(int side);
    bool runPendingAction();    // whether nothing of it is left
    BaseElementImage* findElement(int side, const std::string& element) const;
    bool tryReactionByNames(const std::string& left, const std::string& right);
    void selectElementByName(int side, const std::string& element);
    void endHintPresentation();

    void startDrag(BaseElementImage* image, const ofPoint& point);
    void endDrag();
    void flyHome();    // the dragged copy, when nothing came of it
    void landIfHome();
    void tap(BaseElementImage* image);
    bool openFoundElement();
    static AlphabetWidget* getOpenSearch(const SidePane& side);    // null when the side shows something else
    void highlight(BaseElementImage* image);
    void clearHighlight() { highlight(nullptr); }
    BaseElementImage* findTarget(float& ratio);
    void shake(BaseElementImage* image, const std::string& number, float width);

    std::deque<PendingAction> pendingActions;
    std::string lastPaneName = "game";             // the log does not count
    Widget dragLayer{"drag_layer"};                // above both sides
    WidgetPointer<BaseElementImage> dragSource;    // hidden while its copy is dragged
    WidgetPointer<BaseElementImage> dragCopy;      // in the drag layer, which owns it
    bool isFlyingHome = false;
    ofPoint copyOrigin;
    ofPoint pressPoint;    // in the source
    WidgetPointer<BaseElementImage> highlightTarget;

    JButton inputBlocker;    // over the whole screen while a hint plays
    WidgetPointer<BaseElementImage> selectedElement;
    int selectionSide = Left;
    EffectorGroup effects;    // the selected element swings, elements without a reaction shake

    GhostOffer ghostOffer;
};
