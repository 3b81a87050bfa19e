#include "playfield/log/ReactionLogItem.h"

#include "game/widgets/ElementImage.h"

#include <algorithm>

ReactionLogItem::ReactionLogItem(const std::string& layoutFile, const LogicReactionInfo& reaction)
{
    loadXmlFile(layoutFile);
    setReaction(reaction);
}

void ReactionLogItem::setReaction(const LogicReactionInfo& newReaction)
{
    reaction = newReaction;
    for (int place = 1; place <= 5; ++place)
    {
        if (Widget* const slot = findChild(std::to_string(place), true))
            slot->removeAllChildren();
    }

    int place = 1;
    for (const std::string& element : reaction.source.names)
        addElementImage(place++, element);
    float width = 0;
    for (const std::string& element : reaction.result.names)
        width = std::max(width, addElementImage(place++, element));
    setRect({getRect().x, getRect().y, width, getRect().height});
}

float ReactionLogItem::addElementImage(int place, const std::string& element)
{
    Widget* slot = findChild(std::to_string(place), true);
    if (!slot)
        return 0;
    ElementImage* image = slot->adopt(std::make_unique<ElementImage>(element), 0);
    image->setRect(slot->getBounds());
    return slot->getRect().x + slot->getRect().width;
}
