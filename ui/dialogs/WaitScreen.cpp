#include "ui/dialogs/WaitScreen.h"

#include "core/Device.h"
#include "framework/ScreenMetrics.h"
#include "ui/Layout.h"
#include "ui/Screens.h"

WaitScreen* getWaitScreen()
{
    return Published<Screens>::get()->waitScreen.get();
}

void setWaitScreen(std::unique_ptr<WaitScreen> screen)
{
    Published<Screens>::get()->waitScreen = std::move(screen);
}

void showWaitScreen(std::unique_ptr<WaitScreen> screen)
{
    if (getWaitScreen())
        getWaitScreen()->hide();
    setWaitScreen(std::move(screen));
    if (getWaitScreen())
        getWaitScreen()->show();
}

void hideWaitScreen()
{
    showWaitScreen(nullptr);
}

void ShadeWaitScreen::show()
{
    Layout* screen = getCurrentLayout();
    if (Device::instance()->hasNativeWaitIndicator() || !screen || overlay.getParent())
        return;

    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const int aboveDialogs = 10000;

    overlayImage = holdImage("message_box/semiblack.png");
    overlay.setImage(overlayImage.get());
    overlay.setRect(metrics.getWindowRect());
    overlay.setAlpha(0.7f);
    screen->addChild(&overlay, aboveDialogs, true);

    spinner.setImagePath("interface/waiting.png");
    spinner.fitToChildren(false);
    const ofRectangle size = spinner.getRect();
    spinner.setPositionXY((metrics.designWidth - size.width) * 0.5f, (metrics.designHeight - size.height) * 0.5f);
    screen->addChild(&spinner, aboveDialogs, true);
}

void ShadeWaitScreen::hide()
{
    overlay.removeFromParent();
    overlay.setImage(nullptr);
    overlayImage.reset();
    spinner.removeFromParent();
    spinner.setImagePath("");
}
