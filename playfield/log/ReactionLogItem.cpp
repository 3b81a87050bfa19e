/*
 * Lays a reaction out in a row: the elements that met take the first places and the results
 * follow. The right edge of the results becomes the width of the row and also the point from which
 * the quote may start.
 */
#include "playfield/log/ReactionLogItem.h"

#include "game/widgets/ElementImage.h"
#include "ui/text/TextTable.h"
#include "ui/widgets/Label.h"

#include <algorithm>

ReactionLogItem::ReactionLogItem(const std::string& layoutFile, const LogicReactionInfo& reaction)
{
    loadXmlFile(layoutFile);
    setReaction(reaction);
}

void ReactionLogItem::setReaction(const LogicReactionInfo& newReaction)
{
    reaction = newReaction;
    // All five places are emptied first, since a shorter reaction would otherwise leave images of
    // the former one behind.
    for (int place = 1; place <= 5; ++place)
    {
        if (Widget* const slot = findChild(std::to_string(place), true))
            slot->removeAllChildren();
    }

    int place = 1;
    for (const std::string& element : reaction.source.names)
        addElementImage(place++, element);
    float width = 0;
    // Results that end at 300 and 400 make the row 400 wide; a missing place counts as 0 and
    // changes nothing.
    for (const std::string& element : reaction.result.names)
        width = std::max(width, addElementImage(place++, element));
    setRect({getRect().x, getRect().y, width, getRect().height});
    showQuote(width);
}

void ReactionLogItem::showQuote(float left)
{
    auto* const label = findChildOf<Label>("quote");
    const TextTable* const texts = getTextTable();
    if (!label || !texts || reaction.result.names.empty())
        return;
    const float gap = 20, narrowest = 120;
    // Measured from the original rect, so that a second reaction does not start from the place
    // narrowed for the first.
    const ofRectangle& room = label->getOriginalRect();
    const float width = room.x + room.width - left - gap;
    const std::vector<TextEntry>& quotes = findTextList(*reaction.result.names.rbegin(), *texts);
    label->setRect({left + gap, room.y, width, room.height});
    label->setText(false, quotes.empty() || width < narrowest ? "" : quotes.front().text);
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
