/*
 * Declares a tutorial condition that follows the player through a reaction. The base class drives
 * it through check(), onEvent() and step(), and the private methods choose an arrow for the table
 * or for the upright playfield.
 */
#pragma once

#include "progression/tutorials/TutorialCondition.h"

class BaseGroupLandscapeGameWidget;
class BaseGroupLandscapeWidgetElements;
class LayoutGroups;

// "tutorial_create_lava": leads a new player to the first reaction, and then to what came of it.
// <Condition class="tutorial_create_lava" first_element="Fire" first_group="Flames" second_element="Earth"
// second_group="Ground" final_element="Lava"/>
class TutorialCreateLava : public TutorialCondition
{
public:
    TutorialCreateLava();

    void load(const TiXmlElement* element) override;
    // Sets the state alone: unlike complete(), it saves nothing and sends no event.
    void skip() override { state = Complete; }
    bool check() override;
    bool onEvent(const Event& event) override;

protected:
    void step() override;

private:
    enum
    {
        // These share the state variable with Waiting and Complete of the base class, so their
        // values must differ from those.
        ElementFound = 1,
        ElementShown = 2
    };
    struct View;

    void guide(const BaseGroupLandscapeGameWidget& table);
    void showWayToReaction(const BaseGroupLandscapeGameWidget& table);
    void showWayInSecondSide(const BaseGroupLandscapeGameWidget& table, const View& left);
    void askToClose(BaseGroupLandscapeWidgetElements& elements);
    void showNewElement(const BaseGroupLandscapeGameWidget& table);
    void guideUpright(LayoutGroups& screen);
    void showWayToReaction(LayoutGroups& screen);
    void complete();

    // Used for attributes that the layout leaves out.
    std::string finalElement = "Lava";
    std::string firstElement = "Fire", secondElement = "Earth";
    std::string firstGroup = "Fire", secondGroup = "Earth";
};
