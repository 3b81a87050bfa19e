/*
 * Writes the progress of one game into its children when the widget appears, and decides then
 * whether to be seen at all. Nothing is followed afterwards, so later progress shows at the next
 * appearance.
 */
#include "playfield/widgets/GameProgressWidget.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/ProgressBarWidget.h"

void GameProgressWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    package = getXmlAttribute(element, "game", package);
    hidesWhenCompleted = getXmlAttributeInt(element, "hide", hidesWhenCompleted) != 0;
}

void GameProgressWidget::willAppear()
{
    Widget::willAppear();
    Game* game = gameFlow()->getGame(package);
    // With an unknown game the visibility and the children stay as they were.
    if (!game)
        return;
    setVisible(game->isPlayable() && !(game->completed && hidesWhenCompleted));
    const int percent = game->getProgressCounts().getPercent();
    setChildText(*this, "value", false, formatString("%d%%", percent));
    // The bar takes a share of one: 45 percent becomes 0.45.
    if (auto* bar = findChildOf<ProgressBarWidget>("progress"))
        bar->setValue(percent / 100.0);
}
