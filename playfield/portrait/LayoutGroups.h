#pragma once

#include "core/EventDispatcher.h"
#include "playfield/portrait/ElementDragPortrait.h"
#include "playfield/portrait/GroupRequests.h"
#include "playfield/portrait/GroupStage.h"
#include "playfield/portrait/GroupTransitions.h"
#include "playfield/portrait/PortraitHints.h"
#include "ui/Layout.h"

#include <string>
#include <vector>

// "LayoutGroups": the upright playfield. It shows the groups of elements; one that is tapped opens at that side, with
// the others beside it, and a second one opens opposite. An element is dragged onto another one, or both are tapped.
//
// The layout may say with a child "field" where there is room, and with a child "game" what the groups are drawn upon.
class LayoutGroups : public Layout, public EventListener
{
public:
    using State = GroupTransitions::State;
    using enum GroupTransitions::State;

    void openGroup(Side side, const std::string& group) { transitions.openGroup(side, group); }
    void openSecondGroup(Side side, const std::string& group) { transitions.openSecondGroup(side, group); }
    void closeOneOfTwo(Side side);
    void closeGroup(Side side);
    void closeBothGroups();
    void onGroupTapped(const std::string& group, bool inLeftHalf);

    State getState() const { return transitions.getState(); }
    Side getLastOpened() const { return transitions.getLastOpened(); }
    bool isMoving() const { return stage.isMoving(); }
    GroupImage* getGroupImage(const std::string& group) const;    // in the overview; null when there is none
    const GroupPanel& getPanel(Side side) { return stage.getPanel(side); }
    bool isElementSelected(const std::string& element) const { return hand.isSelected(element); }

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    void onBack() override;
    bool isSettled() const override { return !isMoving() && Layout::isSettled(); }
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    bool onEvent(const Event& event) override;

private:
    void forgetFormerGame();
    void placeDrawer();
    void takeRequests();
    void updateButtons();
    void showEpisodeName();
    void tapHeader(Side side);

    std::string shownPackage;
    GroupStage stage;
    GroupTransitions transitions{stage};
    ElementDragPortrait hand{stage, *this};
    GroupRequests requests{*this, hand};
    PortraitHints hints{*this, requests};
};
