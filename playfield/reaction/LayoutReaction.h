#pragma once

#include "playfield/reaction/BaseLayoutReaction.h"

class ElementImage;
class Game;

// "LayoutReaction": the elements fly along curves from where they lay on the playing screen. Several results move apart
// into a row.
class LayoutReaction : public BaseLayoutReaction
{
public:
    void setupFlight(const ReactionMessage& reaction) override;

private:
    void addSource(Widget& container, const Game& game, const ReactionMessage::Element& element, int index);
    void addResult(Widget& container, const Game& game, const std::string& name, int index);
    ElementImage* addElement(Widget& container, std::unique_ptr<ElementImage> image);
};
