/*
 * Shows the current game's found and wanted counts in a label, once on appearing and again at each
 * event it hears while shown.
 */
#include "hog/panel/HOGGameProgress.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "hog/model/HOGGameMng.h"
#include "ui/widgets/Label.h"

void HOGGameProgress::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    format = getXmlAttribute(element, "alias", format);
}

void HOGGameProgress::willAppear()
{
    Widget::willAppear();
    refresh();
    hearWhileShown({"e_fly_item_start"});
}

bool HOGGameProgress::onEvent(const Event&)
{
    refresh();
    return false;
}

void HOGGameProgress::refresh()
{
    const auto game = getHOGGames()->getCurrentGame();
    // Without a current game the label keeps the text it has.
    if (game)
        setChildText(*this, "value", false,
                     formatString(localizedText(format), game->task.getFound(), game->task.getToFind()));
}
