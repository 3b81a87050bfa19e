#include "screens/artifacts/LayoutCustomChangeWidget.h"

#include "ui/LayoutManager.h"
#include "ui/Screens.h"

#include <utility>

void LayoutCustomChangeWidget::didDisappear()
{
    closeSubLayout();
    Layout::didDisappear();
}

bool LayoutCustomChangeWidget::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name == "back" && subLayoutName.empty())
        changeLayout("back", "crossfade");
    else if (name == "back")
        closeSubLayout();
    else if ((name == "on_left" || name == "on_right") && !params.empty())
        openSubLayout(params[0], name.substr(3));
    else
        return false;
    return true;
}

void LayoutCustomChangeWidget::openSubLayout(const std::string& name, const std::string& side)
{
    closeSubLayout();
    Widget* const place = findChild(side, true);
    Layout* const page = place ? getLayoutManager()->acquireLayout(name) : nullptr;
    if (!page)
        return;

    subLayoutName = name;
    coveredGroup = findChild("group_" + side, true);
    if (coveredGroup)
        coveredGroup->setVisible(false);
    place->addChild(page, 0, true);
    getCommandHandlerRegistry()["cur_sublayout"] = page;
    page->willAppear();
    page->didAppear();
}

void LayoutCustomChangeWidget::closeSubLayout()
{
    if (coveredGroup)
        coveredGroup->setVisible(true);
    const std::string name = std::exchange(subLayoutName, "");
    Layout* const page = getLayoutManager()->findLayout(name);
    if (!page)
        return;

    unregisterCommandHandler("cur_sublayout", page);
    page->willDisappear();
    page->didDisappear();
    page->removeFromParent();
    getLayoutManager()->releaseLayout(name);
}
