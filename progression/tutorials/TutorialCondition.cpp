/*
 * Runs a guidance step by means of a saved `state` and the flag `fresh`. Events clear the flag,
 * and the next check() then removes the arrows and calls step() to look again.
 */
#include "progression/tutorials/TutorialCondition.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"

void TutorialCondition::saveState(TiXmlElement* element) const
{
    element->SetAttribute("state", state);
}

void TutorialCondition::loadState(const TiXmlElement* element)
{
    const std::string* saved = element->Attribute(std::string("state"));
    if (!saved)
        return;
    bool isNumber = false;
    const int value = static_cast<int>(stringToUInt(*saved, &isNumber));
    // Text that is no number starts the tutorial over, while a missing attribute leaves the state
    // as it was.
    state = isNumber ? value : Waiting;
    fresh = false;
}

void TutorialCondition::resetActions()
{
    state = Waiting;
    fresh = false;
}

void TutorialCondition::completeActions()
{
    state = Complete;
    // Keeps check() from calling step() again until another event comes.
    fresh = true;
}

bool TutorialCondition::check()
{
    if (!fresh)
    {
        arrows.removeArrows();
        step();
    }
    // Read after step(), so a step that completes the tutorial counts in the same call.
    return state == Complete;
}

bool TutorialCondition::onEvent(const Event&)
{
    fresh = false;
    return false;
}

void TutorialCondition::listenTo(std::initializer_list<const char*> events)
{
    for (const char* event : events)
        EventDispatcher::instance().subscribe(event, this);
}

void TutorialCondition::saveGame()
{
    if (Game* game = gameFlow()->getCurrentGame())
        game->save();
}
