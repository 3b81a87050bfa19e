#include "playfield/reaction/LayoutReactionResultLandscape.h"

#include "game/ElementImagesManager2.h"
#include "game/widgets/ElementImage.h"
#include "game/widgets/GroupImage.h"
#include "game/widgets/GroupImagesManager.h"
#include "media/sound/SoundManager.h"
#include "ui/animation/Actions.h"
#include "ui/animation/EffectorImage.h"
#include "ui/animation/WidgetEffectors.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr double dropDelay = 300;

// The width of an icon of that height.
float getWidthAt(float height, float iconWidth, float iconHeight)
{
    return iconHeight > 0 ? iconWidth * height / iconHeight : 0;
}

// Equal slots side by side in the middle of a container.
ofRectangle getSlot(const Widget& container, int index, int count, float slotWidth, float width)
{
    const float start = (container.getRect().width - count * slotWidth) / 2;
    return {start + index * slotWidth + (slotWidth - width) / 2, 0, width, container.getRect().height};
}
}

void LayoutReactionResultLandscape::layoutResults(Game*, Widget& groups, Widget& elements)
{
    effectors.clear();
    if (Widget* rainbow = findChild("rainbow", true))
        effectors.addEffector(std::make_unique<EffectorWidgetAlpha>(rainbow, 0, 1.5f, 0, 0.9f));
    if (auto* light = findChildOf<JImage>("light"))
    {
        effectors.addEffector(std::make_unique<EffectorWidgetAlpha>(light, 0, 1, 0, 1));
        effectors.addEffector(std::make_unique<EffectorImageRotateSpeed>(light, 5));
    }

    const ElementImagesManager2* icons = getElementImages();
    const ofPoint groupSize = getGroupImages()->getMaxSize();
    const float groupWidth = getWidthAt(groups.getRect().height, std::trunc(groupSize.x), std::trunc(groupSize.y));
    const float elementWidth = getWidthAt(elements.getRect().height, icons->getIconWidth(), icons->getIconHeight());
    const float slotWidth = std::max(groupWidth, elementWidth);
    const int count = static_cast<int>(results.size());

    int newIndex = 0;
    for (int i = 0; i < count; ++i)
    {
        const auto& [info, isNew] = results[i];
        dropGroup(groups, info->group, getSlot(groups, i, count, slotWidth, groupWidth));
        Widget* element = addElement(elements, info, getSlot(elements, i, count, slotWidth, elementWidth));
        if (isNew)
            addSparks(*element, newIndex++);
    }
}

void LayoutReactionResultLandscape::dropGroup(Widget& groups, const std::string& name, const ofRectangle& place)
{
    auto group = std::make_unique<GroupImage>(name);
    group->willAppear();
    group->setRect(place);
    groups.addChild(group.get(), 0, true);

    auto drop = std::make_unique<EffectorWidgetMoveTop>();
    drop->delay = dropDelay;
    drop->duration = 300;
    drop->modifier = easeSinDiminish;
    drop->setTarget(group.get());
    group->setPosition(drop->from);
    effectors.addEffector(std::move(drop));

    auto sound = std::make_unique<ActionPlaySound>("synthesis_complete");
    sound->delay = dropDelay;
    effectors.addEffector(std::move(sound));
    createdWidgets.push_back(std::move(group));
}

Widget* LayoutReactionResultLandscape::addElement(Widget& elements, const Game::ElementInfo* info,
                                                  const ofRectangle& place)
{
    std::unique_ptr<ElementImage> element = createElementImage(info);
    element->setRect(place);
    elements.addChild(element.get(), 0, true);
    createdWidgets.push_back(std::move(element));
    return createdWidgets.back().get();
}

void LayoutReactionResultLandscape::setupButtons(const ReactionMessage& reaction)
{
    setChildVisible("facebook_button", !reaction.sources.empty());
    LayoutReactionResult::setupButtons(reaction);
}

void LayoutReactionResultLandscape::willDisappear()
{
    LayoutReactionResult::willDisappear();
    playSoundIfEnabled("element_click");
}

void LayoutReactionResultLandscape::didDisappear()
{
    createdWidgets.clear();
    LayoutReactionResult::didDisappear();
    sendEvent("event_return_to_game_from_reaction", this);
}
