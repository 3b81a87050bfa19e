#include "screens/settings/LanguageChoice.h"

#include "core/Application.h"
#include "core/Config.h"
#include "ui/text/Localization.h"
#include "ui/widgets/JButton.h"

std::string getCurrentLanguage()
{
    const Localization* const texts = Localization::instance();
    return texts ? texts->getCurrentLanguage() : "";
}

void markLanguage(Widget* container, const std::string& code)
{
    if (!container)
        return;
    for (Widget* child : container->getChildren())
    {
        if (!dynamic_cast<JButton*>(child))
            continue;
        const bool isChosen = child->getName() == code;
        child->setChildVisible("ON", isChosen);
        child->setChildVisible("OFF", !isChosen);
    }
}

void changeLanguage(const std::string& code, EventPointer sender)
{
    sendTextEvent("event_change_language", sender, getCurrentLanguage() + "->" + code);
    config().setString("options_language", code);
    Application::instance()->queueLanguageChange(true);
}
