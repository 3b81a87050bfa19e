/*
 * Small helpers for screens where a language is chosen. A screen marks the button of a language,
 * asks about it, and calls changeLanguage() once the player has agreed.
 */
#include "screens/settings/LanguageChoice.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "ui/Screens.h"
#include "ui/text/Localization.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

std::string getCurrentLanguage()
{
    // Before there is a Localization the code is empty, so no language counts as current.
    const Localization* const texts = Localization::instance();
    return texts ? texts->getCurrentLanguage() : "";
}

void markLanguage(Widget* container, const std::string& code)
{
    if (!container)
        return;
    for (Widget* child : container->getChildren())
    {
        // Looks at direct children and skips what isn't a button, such as decoration.
        if (!dynamic_cast<JButton*>(child))
            continue;
        const bool isChosen = child->getName() == code;
        child->setChildVisible("ON", isChosen);
        child->setChildVisible("OFF", !isChosen);
    }
}

// By its own name, as on its button.
void askForLanguage(Widget& screen, const std::string& code, DialogDelegate* delegate, DialogTag tag)
{
    Widget* const button = screen.findChild(code, true);
    const auto* const name = button ? button->findChildOf<Label>("name") : nullptr;
    // Without a button or a label "name" on it, the question shows the bare code.
    showMessageBox(delegate, tag, formatString(localizedText("MESSAGEBOX_LANG_CONFIRM"), name ? name->getText() : code),
                   "MESSAGEBOX_YES", "MESSAGEBOX_NO");
}

void changeLanguage(const std::string& code, EventPointer sender)
{
    // Sent while the old language is still current, so the text reads like "EN->DE".
    sendTextEvent("event_change_language", sender, getCurrentLanguage() + "->" + code);
    // Stored before the change is queued, so that the change finds the new code.
    config().setString("options_language", code);
    Application::instance()->queueLanguageChange(true);
}
