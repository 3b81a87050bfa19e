#pragma once

#include "game/widgets/AlphabetWidget.h"
#include "online/social/ShareBox.h"
#include "ui/Layout.h"

#include <string>

// "LayoutEncyclopedia": everything that the player has found, by name, and beside it the page of the chosen element
// with its group and what is said about it. "share" offers it to friends, with the text that the property of the
// network's name gives. The list lies in the pane "search_panel" of "left", the page is
// "element_info".
class LayoutEncyclopedia : public Layout, public ElementImageDelegate, public JButtonDelegate
{
public:
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    void onElementPressed(BaseElementImage* image, const ofPoint& point) override {}
    void onElementDragged(BaseElementImage* image, const ofPoint& point) override {}
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override;
    void buttonClicked(JButton* button) override;

private:
    void open(BaseElementImage* image);
    void mark(BaseElementImage* image);
    void showPage(const Game::ElementInfo& element);
    std::unique_ptr<Widget> makeHeader(const Game::ElementInfo& element);
    void offerToShare(const Game::ElementInfo& element);

    WidgetPointer<AlphabetWidget> list;
    WidgetPointer<BaseElementImage> chosen;      // in the list
    const Game::ElementInfo* shown = nullptr;    // on the page
    std::unique_ptr<ShareBox> shareBox;
};
