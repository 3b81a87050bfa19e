#pragma once

#include "core/EventDispatcher.h"
#include "game/data/LogicCondition.h"
#include "progression/tutorials/TutorialPopup.h"

// A step of an episode that guides the player, and is done once the player has understood. After each event that it
// hears it looks anew at what the player does, and shows the arrows that help now. The player may ignore them.
class TutorialCondition : public LogicCondition, public EventListener
{
public:
    ~TutorialCondition() override { arrows.removeArrows(); }

    void saveState(TiXmlElement* element) const override;
    void loadState(const TiXmlElement* element) override;
    void resetActions() override;
    void completeActions() override;
    bool areActionsDone() const override { return state == Complete; }
    bool check() override;
    bool onEvent(const Event& event) override;

protected:
    enum State
    {
        Waiting = 0,
        Complete = 999
    };

    virtual void step() = 0;    // looks around, and sets `fresh` unless it wants to look again in the next frame
    void listenTo(std::initializer_list<const char*> events);
    static void saveGame();

    bool fresh = false;     // the arrows still fit
    int state = Waiting;    // those between belong to the kinds of tutorials
    TutorialPopup arrows;
};
