#pragma once

#include "playfield/reaction/ReactionPlayback.h"

class ElementWidget;

// "UndoLayout": a reaction runs backwards. What had come of it whirls into the middle of the "field", and out come the
// elements that it was made of.
class UndoLayout : public ReactionPlayback
{
public:
    void willAppear() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

protected:
    ElementWidget* createElementWidget(Widget* parent, int index, const std::string& element);

private:
    void showProducts();    // stage 1
    void addTrail(int index, float startDegrees);
    void whirl(Widget* widget, float startDegrees);
    void decorate();
    void showSources();    // stage 2
    void sendLater(const std::string& command, double delayMs);

    Widget* field = nullptr;    // a child, or the screen itself
    bool hasReaction = false;
};
