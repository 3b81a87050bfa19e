#include "screens/encyclopedia/LayoutAlphabetView.h"

#include "core/Application.h"
#include "game/widgets/AlphabetWidget.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "ui/Screens.h"
#include "ui/text/Localization.h"
#include "ui/text/SimpleMessageQueue.h"

void LayoutAlphabetView::willAppear()
{
    Widget::willAppear();
    auto* const list = findChildOf<AlphabetWidget>("search", false);
    if (!list)
        return;
    if (Layout* screen = getCurrentLayout())
        if (auto* game = screen->findChildOf<BaseGroupLandscapeGameWidget>("game"))
            list->externalDelegate = game;

    Widget* const index = findChild("index");
    const Localization* texts = Localization::instance();
    const bool hasLetters = !texts || texts->getSortOrder().isLexical();
    if (index)
        index->setVisible(hasLetters);
    if (index && hasLetters)
        list->setIndex(index);
}

bool LayoutAlphabetViewPortrait::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "selectElement")
        return false;
    if (!params.empty())
        getMessageQueue()->addMessage("SELECT_ELEMENT", params[0]);
    Application::instance()->handleCommand("layout", {"back"});
    return true;
}
