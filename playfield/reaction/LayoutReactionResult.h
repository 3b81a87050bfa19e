#pragma once

#include "game/ReactionMessage.h"
#include "game/state/Game.h"
#include "playfield/log/MessageBoxShareReaction.h"
#include "ui/Layout.h"
#include "ui/animation/EffectorGroup.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class ElementImage;

// The screen that celebrates what a reaction gave, or what the script of an episode opened. Its subclasses place the
// elements and their groups.
class LayoutReactionResult : public Layout
{
public:
    struct Result
    {
        const Game::ElementInfo* element;
        bool isNew;
    };

    virtual void layoutResults(Game* game, Widget& groups, Widget& elements) = 0;
    virtual void setupButtons(const ReactionMessage& reaction);
    virtual bool goBack(const std::vector<std::string>& params);
    std::unique_ptr<ElementImage> createElementImage(const Game::ElementInfo* element);

    void willAppear() override;
    void draw() override;
    void onPause() override;
    std::string takePendingLayoutName() override { return "Groups"; }
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

protected:
    void addSparks(Widget& element, int index);    // of the file named by the property "particleSystemName"

    EffectorGroup effectors;
    std::map<std::string, bool> resultNames;    // whether they are new
    std::vector<Result> results;                // those that the game knows, in the order of the reaction

private:
    void showPower();
    void showReaction(const ReactionMessage& reaction, Widget& groups, Widget& elements);
    void collectResults(const ReactionMessage& reaction);
    void tellNetworks(const std::string& element) const;    // of a find
    void offerPromotion(const Game::ElementInfo& element);
    bool offerToShare(const std::vector<std::string>& params);
    void celebrate();
    void openPromotion() const;

    std::unique_ptr<MessageBoxShareReaction> shareBox;
    std::string wikiElement;
    Game* game = nullptr;
    int newCount = 0;
    bool leaving = false;
};
