#include "playfield/widgets/GameProgressWidget.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "ui/widgets/Label.h"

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
    auto* value = findChildOf<Label>("value");
    if (!game || !value)
        return;
    setVisible(game->isPlayable() && !(game->completed && hidesWhenCompleted));
    const Game::Progress progress = game->getProgressCounts();
    value->setText(false, formatString("%d%%", progress.getPercent()));
}
