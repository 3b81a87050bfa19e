/*
 * Fills the icon and the text with the element named by the "targetElement" property of the
 * current game's episode. This happens once per appearance; without a target both children are
 * left alone.
 */
#include "playfield/statusbar/StatusBarGoal.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/ElementImagesManager2.h"
#include "game/state/GameFlow.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

void StatusBarGoal::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    messageKey = getXmlAttribute(element, "msg_alias", messageKey);
    iconHeight = getXmlAttributeFloat(element, "icon_height", iconHeight);
}

void StatusBarGoal::willAppear()
{
    Widget::willAppear();
    const Game* game = gameFlow()->getCurrentGame();
    const std::string target = getPropertyOr(game ? game->getEpisode() : nullptr, "targetElement", "");
    if (target.empty())
        return;

    if (auto* icon = findChildOf<JImage>("icon"))
    {
        const ImageRegion picture = getElementImages()->getRect(target);
        // The width follows the picture's proportions: 80 by 40 at an icon height of 50 gives 100.
        // A picture without height gets width 0 instead of a division by zero.
        const float width = picture.rect.height > 0 ? picture.rect.width / picture.rect.height * iconHeight : 0;
        icon->setImageRef(picture);
        icon->setRect({0, 0, width, iconHeight});
    }
    setChildText(*this, "text", false, formatString(localizedText(messageKey), localizedText(target)));
}
