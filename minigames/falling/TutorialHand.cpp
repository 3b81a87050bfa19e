/*
 * Moves its parent widget along an offset again and again, with an animation that is built when
 * the hand first appears under a parent and driven by update().
 */
#include "minigames/falling/TutorialHand.h"

#include "core/Xml.h"
#include "ui/animation/WidgetEffectors.h"

void TutorialHand::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    offset = getXmlAttributePoint(element, "offset", offset);
    duration = getXmlAttributeFloat(element, "duration", duration);
    repeat = getXmlAttributeInt(element, "repeat", repeat);
}

void TutorialHand::willAppear()
{
    Widget::willAppear();
    Widget* const parent = getParent();
    // Built only once, so the start remains the parent's position at that first appearance, even
    // if the hand appears again in the middle of a move.
    if (animation || !parent)
        return;

    std::vector<std::unique_ptr<EffectorWidget>> moves;
    // Without this jump the moves would add up: an offset of 40 repeated three times would end 120
    // away instead of 40.
    moves.push_back(EffectorWidgetMove::createMoveTo(parent, parent->getPosition(), 0, 0));    // back to the start
    moves.push_back(EffectorWidgetMove::createMoveBy(parent, offset, 0, duration));
    auto chain = std::make_unique<ActionChain>();
    chain->setActions(std::move(moves));
    animation = std::make_unique<ActionRepeat>(std::move(chain), repeat);
}

void TutorialHand::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (animation)
        animation->update(elapsedMs);
}
