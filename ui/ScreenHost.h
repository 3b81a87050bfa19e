#pragma once

#include "core/Published.h"
#include "ui/ChangeWidgetController.h"
#include "ui/DialogManager.h"
#include "ui/LayoutManager.h"
#include "ui/MessageBoxPool.h"
#include "ui/PressGate.h"
#include "ui/Screens.h"

#include <string>
#include <vector>

// Where the screens of an application stand: shows one at a time with the application's dialogs above it, and gives
// them the player's input. Points are design units.
class ScreenHost : public Screens, public ChangeWidgetControllerDelegate, public DialogLayoutDelegate
{
public:
    ScreenHost();

    void changeLayout(const std::string& name, const std::string& transition = "");    // "back": to the one before
    Layout* getCurrentLayout() const override;                                         // null until one is shown
    void closeAll();                                                                   // until the next change

    JMessageBox* showMessageBoxOfType(const std::string& layoutFile, DialogDelegate* delegate, DialogTag tag,
                                      const std::string& message, const std::string& first,
                                      const std::string& second) override;
    JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                                const std::string& first, const std::string& second) override;

    void update(double elapsedMs);
    void draw();
    void onPause();    // the window lost the focus
    void onResume();

    // Whether somebody took it.
    bool touchDown(const ofPoint& point);
    bool touchMoved(const ofPoint& point);
    bool touchUp(const ofPoint& point);
    bool mouseMoved(const ofPoint& point);
    bool mouseScrolled(const ofPoint& delta);
    void keyPressed(int key);
    void keyReleased(int key);
    void onBackKey();    // dismisses a dialog, else leaves the screen

    // The dialogs of the application, else the current screen; null while either is on its way: what arrives then was
    // meant for something else.
    Widget* getInputTarget();

    LayoutManager layouts;
    ChangeWidgetController navigation;
    MessageBoxPool boxes;
    Widget rootWidget{"root"};    // holds the dialogs that belong to no screen
    DialogManager dialogs;
    ofPoint pointer;
    Published<ChangeWidgetController> publishedNavigation{&navigation};
    Published<DialogManager> publishedDialogs{&dialogs};
    Published<DialogLayoutDelegate> publishedRoom{this};

    void showModal(Widget* widget, DialogTag tag) override;
    void hideModal(Widget* widget, DialogTag tag) override;

private:
    void layoutWillChange(ChangeWidgetController* controller, const std::string& name) override;
    void layoutDidChange(ChangeWidgetController* controller, const std::string& name) override;
    Widget* getLayout(ChangeWidgetController* controller, const std::string& name) override;
    Widget* acquireLayout(ChangeWidgetController* controller, const std::string& name) override;
    void releaseLayout(ChangeWidgetController* controller, const std::string& name) override;
    Widget* getPressTarget();

    std::vector<std::string> screensAhead;    // which the current one loads ahead
    bool paused = false;
    PressGate gate;
};
