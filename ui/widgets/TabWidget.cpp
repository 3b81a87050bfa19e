/*
 * Keeps one button selected by disabling it and enabling the others.
 */
#include "ui/widgets/TabWidget.h"

void TabWidget::willAppear()
{
    Widget::willAppear();
    // Must come before the click below, which reaches buttonClicked() through this delegate.
    setButtonDelegate(this, false);
    for (Widget* child : getChildren())
    {
        auto* first = dynamic_cast<JButton*>(child);
        if (!first)
            continue;
        const ofPoint centre = first->getRect().getCenter();
        if (first->touchDown(centre))    // not when it is selected already
            first->touchUp(centre);
        return;
    }
}

void TabWidget::buttonClicked(JButton* button)
{
    if (!button)
        return;
    for (Widget* child : getChildren())
    {
        auto* tab = dynamic_cast<JButton*>(child);
        if (!tab)
            continue;
        // The selected tab is disabled, so it can't be clicked again until another is chosen.
        tab->enabled = tab != button;
        tab->setState(tab->enabled ? "" : "selected");
    }
}
