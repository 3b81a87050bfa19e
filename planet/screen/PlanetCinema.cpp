#include "planet/screen/PlanetCinema.h"

#include "core/Strings.h"
#include "planet/model/PlanetLogic.h"
#include "planet/view/PlanetElementShower.h"
#include "planet/view/PlanetImage.h"
#include "ui/Layout.h"
#include "ui/WidgetTree.h"
#include "ui/widgets/JButton.h"

static const char* const openProperty = "cinems_started";

void PlanetCinema::appear()
{
    screen.set(openProperty, "0");
    setPaused(false);
    updateButton();
}

bool PlanetCinema::isOpen() const
{
    return getPropertyOr(&screen, openProperty, "0") == "1";
}

void PlanetCinema::run(const std::string& command)
{
    if (command == "start")
        start();
    else if (command == "finish")
    {
        screen.set(openProperty, "0");
        sequencer.endShow();
    }
    else if (command == "pause")
        setPaused(true);
    else if (command == "play")
        resume();
    else if (command == "next")
    {
        if (sequencer.isBusy())
            sequencer.showNext();    // right behind the one that still appears
        resume();
    }
}

void PlanetCinema::start()
{
    screen.set(openProperty, "1");
    setPaused(false);
    getPlanet()->resetDiscoveredElements();
    if (PlanetWidget* const planet = control.getPlanet())
        planet->showElements();
    sequencer.dropEffects();
    sequencer.start(PlanetElementShower::Cinema);
}

void PlanetCinema::resume()
{
    setPaused(false);
    if (sequencer.isBusy())
        return;    // what comes next waits for the find that still appears
    if (PlanetElementShower::isShowRunning() && getPlanet()->findNews())
        sequencer.showNext();
    else
        sendEvent("e_cinema_hide");
}

void PlanetCinema::setPaused(bool paused)
{
    sequencer.paused = paused;
    if (Widget* const cinema = screen.findChild("cinema", true))
    {
        cinema->setChildVisible("pause", !paused);
        cinema->setChildVisible("play", paused);
    }
}

void PlanetCinema::updateButton()
{
    enableTool(dynamic_cast<JButton*>(findWidgetByPath(splitWidgetPath("root/*/toolbar/*/cinema"), &screen)),
               getPlanet()->countDiscoveredElements() > 0);
}

void enableTool(JButton* button, bool enabled)
{
    if (!button)
        return;
    button->setEnabled(enabled);
    Widget* const icon = button->findChild("icon", true);
    if (!icon)
        return;
    if (!icon->has("color"))
        storeColor(*icon);
    const uint32_t color = getStoredColor(*icon), alpha = color >> 24;
    icon->setColor((color & 0xFFFFFF) | (enabled ? alpha : alpha * 2 / 5) << 24);
}
