// The way of the player's input: first to the dialogs of the application, then to the current screen.
#include "app/GameApplication.h"
#include "ui/Layout.h"

// The screen listens while neither a dialog nor a change of screens keeps it from it.
Widget* GameApplication::getInputTarget()
{
    if (!startUpComplete)
        return nullptr;
    if (!managers->root.getChildren().empty())
        return &managers->root;
    return managers->navigation.isBusy() ? nullptr : getCurrentLayout();
}

template <class Offer> void GameApplication::offerInput(Offer offer)
{
    if (Widget* target = getInputTarget())
        offer(*target);
}

void GameApplication::touchDown(const ofPoint& point)
{
    pointer = point;
    offerInput([&](Widget& widget) { return widget.touchDown(point); });
}

void GameApplication::touchMoved(const ofPoint& point)
{
    pointer = point;
    offerInput([&](Widget& widget) { return widget.touchMoved(point); });
}

void GameApplication::touchUp(const ofPoint& point)
{
    report.countInput();
    pointer = point;
    offerInput([&](Widget& widget) { return widget.touchUp(point); });
}

void GameApplication::mouseMoved(const ofPoint& point)
{
    pointer = point;
    offerInput([&](Widget& widget) { return widget.mouseMoved(point); });
}

void GameApplication::mouseScrolled(const ofPoint& delta)
{
    offerInput([&](Widget& widget) { return widget.mouseScrolled(delta); });
}

void GameApplication::keyPressed(int key)
{
    report.countInput();
    if (!startUpComplete)
        return;
    managers->root.keyPressed(key);
    if (Layout* layout = getCurrentLayout())
        layout->keyPressed(key);
}

void GameApplication::keyReleased(int key)
{
    if (!startUpComplete)
        return;
    managers->root.keyReleased(key);
    if (Layout* layout = getCurrentLayout())
        layout->keyReleased(key);
}

void GameApplication::onBackKey()
{
    report.countInput();
    if (!startUpComplete || !managers->navigation.isIdle())
        return;
    if (Dialog* dialog = managers->dialogs.getCurrentDialog())
    {
        dialog->dismiss();
        return;
    }
    const bool isIntro = getCurrentLayoutName() == "Planet" && !managers->config.getBool("showed_intro");
    Layout* const layout = getCurrentLayout();
    if (layout && !isIntro && !layout->dialogManager.getCurrentDialog())
        layout->onBack();
}
