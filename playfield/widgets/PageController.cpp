/*
 * Keeps one named child visible and hides its siblings. Appearing settles the start page and the
 * current page before it listens for the event; each event then goes through setPage().
 * `currentPage` outlives a disappearance, which is how a page is remembered.
 */
#include "playfield/widgets/PageController.h"

#include "core/Xml.h"

void PageController::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    reset = getXmlAttributeInt(element, "reset") != 0;
    startPage = getXmlAttribute(element, "start");
    pageEvent = getXmlAttribute(element, "event");
}

void PageController::willAppear()
{
    Widget::willAppear();
    if (startPage.empty())
        startPage = getFirstPage();
    // Without reset the start page counts only the first time, while no page has been chosen yet.
    if (reset || currentPage.empty())
        currentPage = startPage;
    showCurrentPage();
    EventDispatcher::instance().subscribe(pageEvent, this);
}

void PageController::willDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

bool PageController::onEvent(const Event& event)
{
    if (const auto* words = event.data.as<std::vector<std::string>>(); words && !words->empty())
        setPage(words->front());
    return false;
}

void PageController::setPage(const std::string& name)
{
    if (name.empty() || !findChild(name))
        return;
    currentPage = name;
    showCurrentPage();
}

std::string PageController::getFirstPage() const
{
    // Children without a name are passed over, since no event could turn to them.
    for (const Widget* page : getChildren())
        if (!page->getName().empty())
            return page->getName();
    return "";
}

void PageController::showCurrentPage()
{
    // The check for empty keeps nameless children hidden when there is no current page, as ""
    // would equal their names.
    for (Widget* page : getChildren())
        page->setVisible(!currentPage.empty() && page->getName() == currentPage);
}
