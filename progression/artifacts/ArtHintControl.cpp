/*
 * Three hints that help with an artifact. Each reads the wanted elements and the widgets through
 * the screen interface and then changes what is shown; when it can't help, it returns its text key
 * before anything has been changed. Only the groups leave something behind that deactivate has to
 * remove.
 */
#include "progression/artifacts/ArtHintControl.h"

#include "core/Random.h"
#include "game/OpenedElementsManager.h"
#include "game/widgets/AlphabetWidget.h"
#include "game/widgets/ElementSlot.h"
#include "game/widgets/GroupImage.h"
#include "progression/artifacts/Artifact.h"

#include <algorithm>

static std::string takeRandom(std::vector<std::string>& names)
{
    // The list must not be empty. The name is copied before its entry is erased, and as the
    // caller's list shrinks, no entry is drawn twice.
    const auto chosen = names.begin() + randomIndex(static_cast<int>(names.size()));
    const std::string name = *chosen;
    names.erase(chosen);
    return name;
}

// Half of the list

std::string FiftyFiftyHintControl::activate()
{
    const std::vector<std::string>& wanted = screen.getArtifact()->elements;
    const AlphabetWidget* const list = screen.getAlphabet();
    const AlphabetWidget::Elements listed = list ? list->getElements() : AlphabetWidget::Elements();
    std::vector<std::string> wrong;
    for (const auto& [name, element] : listed)
        if (std::ranges::find(wanted, name) == wanted.end())
            wrong.push_back(name);
    if (wrong.empty())
        return "ART_HINT_ONLY_RIGHT_ONES";

    std::vector<std::string> hidden;
    // Half of the whole list, rounded down, but no more than there are wrong ones: of 9 listed
    // with 3 wanted, 4 of the 6 wrong ones go; of 4 with 3 wanted, just the 1.
    const size_t count = std::min(listed.size() / 2, wrong.size());
    while (hidden.size() < count)
        hidden.push_back(takeRandom(wrong));
    screen.hideElements(hidden);
    return "";
}

// The groups

std::string GroupHintControl::activate()
{
    const Widget* const groups = screen.getLayout()->findChild("groups", true);
    if (shown || !groups)
        return "ART_HINT_GROUPS_ARE_SHOWN";
    const auto& found = getOpenedElements()->getVisible();
    const std::vector<std::string>& wanted = screen.getArtifact()->elements;
    const WidgetList& places = groups->getChildren();
    // Element and place belong together by index; what is left over on either side is ignored.
    for (size_t i = 0; i < std::min(wanted.size(), places.size()); ++i)
    {
        const auto element = found.find(wanted[i]);
        // The group comes from the found element, so one that the player hasn't found leaves its
        // place empty.
        if (element == found.end())
            continue;
        auto image = std::make_unique<GroupImage>(element->second->group);
        image->showBadge = false;
        image->contentMode = JImage::AspectFit;
        image->setRect(places[i]->getBounds());
        image->willAppear();
        places[i]->adopt(std::move(image), 0);
    }
    shown = true;
    return "";
}

void GroupHintControl::deactivate()
{
    shown = false;
    if (Widget* groups = screen.getLayout()->findChild("groups", true))
        for (Widget* place : groups->getChildren())
            place->removeAllChildren();
}

// One element

std::string ElementHintControl::activate()
{
    std::vector<std::string> missing = screen.getArtifact()->elements;
    std::vector<ElementSlot*> empty;
    for (ElementSlot* slot : screen.getSlots())
        if (!slot->getElement())
            empty.push_back(slot);
        else if (const auto wanted = std::ranges::find(missing, slot->getElement()->getElementName());
                 wanted != missing.end())
            missing.erase(wanted);
    if (empty.empty())
        return "ART_HINT_NEEDS_ROOM";

    // There is a name to take as long as the screen has no more slots than the artifact has
    // elements.
    const std::string name = takeRandom(missing);
    pickRandom(empty)->setElement(std::make_unique<ElementWidget>(name));
    return "";
}
