#pragma once

#include "core/EventDispatcher.h"
#include "playfield/GhostOffer.h"
#include "playfield/portrait/GroupPanel.h"
#include "progression/hints/HintDialog.h"
#include "ui/Layout.h"

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// "LayoutGroups": the upright playfield. It shows the groups of elements; one that is tapped opens at that side, with
// the others beside it, and a second one opens opposite. An element is dragged onto another one, or both are tapped.
//
// Everything moves between scenes (GroupTransitions.cpp); what the pointer does is in ElementDrag.cpp. The layout may
// say with a child "field" where there is room, and with a child "game" what the groups are drawn upon.
class LayoutGroups : public Layout, public EventListener, public HintDialogDelegate
{
public:
    enum State
    {
        Nothing = 0,    // on the way in or out
        Overview = 1,
        LeftOpen = 2,
        RightOpen = 3,
        BothOpen = 4
    };

    LayoutGroups();
    ~LayoutGroups() override;

    virtual void onGroupTapped(const std::string& group, bool inLeftHalf);
    virtual const Game::GroupMap& getOpenedGroups() const;    // none without a game

    // The movements between the states
    virtual void showOverview();
    virtual void openGroup(Side side, const std::string& group);
    virtual void openSecondGroup(Side side, const std::string& group);
    virtual void closeOneOfTwo(Side side);
    virtual void closeGroup(Side side);
    virtual void closeBothGroups();
    virtual void leaveOverview();

    State getState() const { return state; }
    bool isMoving() const { return transition.has_value(); }
    GroupImage* getGroupImage(const std::string& group) const;    // in the overview; null when there is none
    const GroupPanel& getPanel(Side side) const { return panels[side]; }
    bool isElementSelected(const std::string& element) const { return selected.element == element; }
    void drawGroups();

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    void onBack() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    bool onEvent(const Event& event) override;
    void onHintSelected(int kind) override;    // 1 tells of an element, 2 opens two groups, 3 combines two elements

private:
    // Appearing
    void placeDrawer();
    void takeRequests();
    void updateButtons();

    // Movements
    struct Transition
    {
        GroupScene from, to;
        State target;
        double start, end;    // on the clock
    };
    static std::vector<std::string> getElementNames(const std::string& group);
    void prepareArranger();
    PanelScene arrangePanel(Side side, const std::string& group) const;
    GroupScene arrange(State wanted) const;
    void start(GroupScene from, GroupScene to, State target);
    void show(const GroupScene& scene);
    void move(double elapsedMs);
    void finishTransition();
    void growHoveredGroup(double elapsedMs);

    // What others want to be shown or done as soon as everything rests
    struct Requests
    {
        std::string groups[2];
        std::string element;              // to be selected
        std::vector<std::string> pair;    // to react
    };
    void serveRequests();
    void openRequestedGroups();
    void reactRequestedPair();

    // The popup with the hints
    bool showsHints() const { return hintDialog && hintDialog->isShown(); }
    void showHints();
    void hideHints();
    bool showHint(const LogicReactionInfo& reaction, int kind);

    // The pointer
    struct Tile
    {
        Side side = NoSide;
        std::string element;
        explicit operator bool() const { return side != NoSide; }
        bool operator==(const Tile&) const = default;
    };
    Tile hitTestElement(const ofPoint& point) const;
    ElementImage* getImage(const Tile& tile) const;
    std::string findGroup(const ofPoint& point) const;
    void onElementPressedPortrait(const Tile& tile, const ofPoint& point);
    void drop();
    void tapHeader(Side side);
    void onElementClickPortrait(const Tile& tile);
    void selectElement(const Tile& tile);
    void clearSelectedElement();
    void wobbleSelectedElement();
    void tryReactionPortrait(const Tile& first, const Tile& second);
    void drawPanel(Side side);
    void drawElement(ElementImage& image, const Tile& tile);

    State state = Nothing;
    std::map<std::string, std::unique_ptr<GroupImage>> overview;
    std::array<GroupPanel, 2> panels;    // by side
    GroupArranger arranger;
    GroupArranger::Rects startRects;    // where the result screen left the groups
    std::optional<Transition> transition;
    Side lastOpened = NoSide;    // where the second group has opened
    double clock = 0;
    Requests requests;

    Tile dragged, dropTarget, selected;
    std::unique_ptr<ElementImage> dragCopy;
    ofPoint grabOffset;
    std::string hoveredGroup;
    struct Shake
    {
        Tile tile;
        float phase;
    };
    std::vector<Shake> shaking;    // elements that don't react
    double shakeClock = 0;
    GhostOffer ghostOffer;
    std::unique_ptr<HintDialog> hintDialog;    // made when it is first needed
};
