/*
 * Shows one page of games at a time inside the menu and keeps the matching button marked. A click
 * names a page, which is prepared over several updates before the pages controller switches to it.
 * The controller calls back into this class to acquire, find and release layouts, and
 * layoutWillChange keeps currentPage, the command handler and the marked button in step.
 * Disappearing releases the page but remembers its name for the next time.
 */
#include "screens/menus/PlayMenuLandscape.h"

#include "ui/LayoutManager.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JButton.h"

#include <utility>

static const std::string loadedEvent = "event_play_menu_left_page_loaded";
static const std::string wantedPage = "PLAY_MENU_RIGHT";    // a message

PlayMenuLandscape::PlayMenuLandscape()
{
    pages.delegate = this;
    pages.keepHistory = false;
}

// Appearing

// It belongs to nobody until it shows.
static Layout* findPage(const std::string& name)
{
    Layout* const page = getLayoutManager()->acquireLayout(name);
    getLayoutManager()->releaseLayout(name);
    return page;
}

void PlayMenuLandscape::loadDeferred(LoadQueue& queue)
{
    Layout::loadDeferred(queue);
    // The message is only peeked at, because willAppear takes it later. Both must choose by the
    // same rule, or the page prepared would not be the one that opens.
    const std::string wanted = getMessageQueue()->peekMessage(wantedPage);
    queue.emplace_back(findPage(wanted.empty() ? savedPage : wanted));
}

void PlayMenuLandscape::willAppear()
{
    Layout::willAppear();
    // The menu can appear repeatedly, and its buttons would otherwise be listed again each time.
    items.clear();
    for (Widget* group : getChildren())
    {
        if (!group->getName().starts_with("button_"))
            continue;
        group->setVisible(false);
        for (Widget* child : group->getChildren())
            if (auto* item = dynamic_cast<JButton*>(child); item && item->getName().starts_with("item_"))
                items.push_back(item);
    }
    hearWhileShown({loadedEvent});

    const std::string wanted = getMessageQueue()->getMessage(wantedPage);
    openPage(wanted.empty() ? savedPage : wanted);
}

void PlayMenuLandscape::didAppear()
{
    Layout::didAppear();
    if (currentPage.empty())
        sendEvent(loadedEvent);
}

bool PlayMenuLandscape::onEvent(const Event&)
{
    if (currentPage.empty())
        openPage(savedPage);
    return false;
}

void PlayMenuLandscape::didDisappear()
{
    Layout::didDisappear();
    if (currentPage.empty())
        return;
    nextPage.clear();
    // The name has to be saved first, as the steps below work with it. The handler is unregistered
    // while the page can still be found, and only then is the page released.
    savedPage = std::exchange(currentPage, "");
    unregisterCommandHandler("cur_sublayout", getLayoutManager()->findLayout(savedPage));
    releaseLayout(&pages, savedPage);
    pages.reset();
    pages.keepHistory = false;
}

void PlayMenuLandscape::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    // The name is cleared as it is handed over, so a page is changed to once.
    if (!nextPage.empty() && preparation.advance())
        pages.changeLayout(std::exchange(nextPage, ""));
    pages.update(0);    // changes pages; time passes for them as part of the menu
}

// Pages

bool PlayMenuLandscape::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "on_right" || params.empty())
        return false;
    // Clicking the open page cancels a choice that is still being prepared: with A open, B and
    // then A leaves A.
    nextPage = params[0] == currentPage ? "" : params[0];
    if (!nextPage.empty())
        preparation.start(findPage(nextPage));
    return true;
}

void PlayMenuLandscape::openPage(const std::string& name)
{
    pages.setLayout(name);
    layoutWillChange(&pages, name);
}

// Called by openPage as well as by the controller, so a name that is already current changes
// nothing.
void PlayMenuLandscape::layoutWillChange(ChangeWidgetController*, const std::string& name)
{
    if (name == currentPage)
        return;
    currentPage = name;
    if (Layout* page = getLayoutManager()->findLayout(name))
        getCommandHandlerRegistry()["cur_sublayout"] = page;
    else
        unregisterCommandHandler("cur_sublayout", nullptr);
    markItem();
}

void PlayMenuLandscape::markItem()
{
    const Layout* page = getLayoutManager()->findLayout(currentPage);
    // A page can name its button in "btn_selected". Without that, "QuestsMenu" marks
    // "item_QuestsMenu".
    const std::string selected = getPropertyOr(page, "btn_selected", "item_" + currentPage);
    for (JButton* item : items)
        item->setState(item->getName() == selected ? "selected" : "");
}

Widget* PlayMenuLandscape::getLayout(ChangeWidgetController*, const std::string& name)
{
    return getLayoutManager()->findLayout(name);
}

Widget* PlayMenuLandscape::acquireLayout(ChangeWidgetController*, const std::string& name)
{
    Layout* page = getLayoutManager()->acquireLayout(name);
    // Without a widget "right" the page is still acquired and returned, but it is not put into the
    // menu.
    if (Widget* right = findChild("right", true); page && right)
        right->addChild(page, 0, true);
    return page;
}

void PlayMenuLandscape::releaseLayout(ChangeWidgetController*, const std::string& name)
{
    // The page leaves its parent before the manager gets it back, so the menu does not hold on to
    // a layout that may be deleted.
    if (Layout* page = getLayoutManager()->findLayout(name))
        page->removeFromParent();
    getLayoutManager()->releaseLayout(name);
}
