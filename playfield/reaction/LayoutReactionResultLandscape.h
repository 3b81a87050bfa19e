#pragma once

#include "playfield/reaction/LayoutReactionResult.h"

// "LayoutReactionResultLandscape": the elements stand in a row, and the disc of each one's group drops in above it.
class LayoutReactionResultLandscape : public LayoutReactionResult
{
public:
    void layoutResults(Game* game, Widget& groups, Widget& elements) override;
    void setupButtons(const ReactionMessage& reaction) override;

    void willDisappear() override;
    void didDisappear() override;

private:
    void dropGroup(Widget& groups, const std::string& name, const ofRectangle& place);
    Widget* addElement(Widget& elements, const Game::ElementInfo* info, const ofRectangle& place);

    std::vector<std::unique_ptr<Widget>> createdWidgets;
};
