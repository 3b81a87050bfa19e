/*
 * Writes the current game's percentage into a label, through the localized pattern under `alias`.
 * It is worked out on appearance and again at each "event_element_opened".
 */
#include "playfield/statusbar/StatusBarProgress.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "ui/widgets/Label.h"

void StatusBarProgress::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    alias = getXmlAttribute(element, "alias", alias);
}

void StatusBarProgress::willAppear()
{
    Widget::willAppear();
    // Must come before refresh(), which writes only to a label already found.
    valueLabel = findChildOf<Label>("value");
    refresh();
    hearWhileShown({"event_element_opened"});
}

bool StatusBarProgress::onEvent(const Event& event)
{
    if (event.name == "event_element_opened")
        refresh();
    return false;
}

void StatusBarProgress::refresh()
{
    Game* game = gameFlow()->getCurrentGame();
    // Without a current game the label keeps its former text.
    if (!valueLabel || !game)
        return;
    const Game::Progress progress = game->getProgressCounts();
    valueLabel->setText(false, formatString(localizedText(alias), intToString(progress.getPercent())));
}
