/*
 * Lets the player mark a language and applies it when the command "language_change" comes. Clicks
 * change "selected" alone, while "current" keeps the language that the screen was opened with.
 */
#include "screens/settings/LayoutLanguage.h"

#include "screens/settings/LanguageChoice.h"
#include "ui/JMessageBox.h"
#include "ui/LayoutManager.h"
#include "ui/Screens.h"

static void goBack()
{
    changeLayout("back", "crossfade");
}

void LayoutLanguage::willAppear()
{
    Layout::willAppear();
    current = selected = getCurrentLanguage();
    Widget* const field = findChild("field");
    if (field)
        field->setButtonDelegate(this, false);
    // The field may be missing, which markLanguage() accepts.
    markLanguage(field, selected);
}

void LayoutLanguage::buttonClicked(JButton* button)
{
    selected = button->getName();
    markLanguage(findChild("field"), selected);
}

bool LayoutLanguage::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name != "language_change")
        return false;
    // Nothing was changed, so there is nothing to ask.
    if (selected == current)
        goBack();
    else
        askForLanguage(*this, selected, this, 0);
    return true;
}

void LayoutLanguage::dialogClosed(Dialog* dialog, DialogTag)
{
    if (getAnswer(dialog) == JMessageBox::LeftButton)
    {
        changeLanguage(selected, this);
        getLayoutManager()->purgeUnusedLayouts();
    }
    // Leaves the screen after either answer.
    goBack();
}
