// The player's input, on its way to the screens.
#include "app/GameApplication.h"
#include "core/KeyCode.h"
#include "core/Log.h"
#include "ui/dialogs/MessageBoxDebugCheat.h"

void GameApplication::touchDown(const ofPoint& point)
{
    managers->screens.touchDown(point);
}

void GameApplication::touchMoved(const ofPoint& point)
{
    managers->screens.touchMoved(point);
}

void GameApplication::touchUp(const ofPoint& point)
{
    report.countInput();
    managers->screens.touchUp(point);
}

void GameApplication::mouseMoved(const ofPoint& point)
{
    managers->screens.mouseMoved(point);
}

void GameApplication::mouseScrolled(const ofPoint& delta)
{
    managers->screens.mouseScrolled(delta);
}

void GameApplication::keyPressed(int key)
{
    report.countInput();
    if (key == Key::F1 && isLogged(OF_VERBOSE) && managers->screens.dialogs.isIdle())
    {
        settingsBox = std::make_unique<MessageBoxDebugCheat>();
        fillMessageBox(settingsBox.get(), nullptr, 0, "", "", "");
    }
    else
        managers->screens.keyPressed(key);
}

void GameApplication::keyReleased(int key)
{
    managers->screens.keyReleased(key);
}

void GameApplication::onBackKey()
{
    report.countInput();
    if (saveTrouble.dismissQuestion())
        return;
    const bool isIntro = getCurrentLayoutName() == "Planet" && !managers->config.getBool("showed_intro");
    if (!isIntro || managers->screens.dialogs.getCurrentDialog())
        managers->screens.onBackKey();
}
