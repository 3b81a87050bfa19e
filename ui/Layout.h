#pragma once

#include "ui/CommandHandler.h"
#include "ui/DialogManager.h"

// A screen: a widget of the size of the design that hears commands as "cur_layout" while it is current. Screens are
// listed in "layouts.xml" and made by the LayoutManager. With a play_list its music starts when it appears; without one
// that of the screen before goes on.
class Layout : public Widget, public CommandHandler, public DialogLayoutDelegate
{
public:
    Layout();
    ~Layout() override;    // closes its dialogs

    bool touchUpDirect(const ofPoint& point);                               // past the modal widgets
    virtual bool isSettled() const { return dialogManager.isSettled(); }    // else it takes no input: things move away
    virtual void onPause() {}                                               // the window lost or regained the focus
    virtual void onResume() {}
    virtual std::string takePendingLayoutName();    // the screen to go to that this one left for its owner; once
    virtual void onBack();    // the back key: clicks "back_main" or "back", else asks to leave the game

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    bool touchDown(const ofPoint& point) override;    // input goes to the topmost modal widget alone, when there is one
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    bool mouseMoved(const ofPoint& point) override;
    bool mouseScrolled(const ofPoint& delta) override;
    bool fitToChildren(bool visibleOnly) override { return false; }    // it keeps the size of the design
    void update(double elapsedMs) override;                            // its dialogs, then its widgets

    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override { return false; }
    void showModal(Widget* widget, DialogTag tag) override;
    void hideModal(Widget* widget, DialogTag tag) override;

    DialogManager dialogManager;    // dialogs of this screen alone
    std::string layoutId;           // its name in "layouts.xml"
    bool hasPlayTime = false;       // the game goes on while it is shown: light comes back, the story takes its course

protected:
    std::string pendingLayoutName;

private:
    Widget* getTopModal() const;

    std::string playList;

    std::vector<WidgetPointer<Widget>> modalWidgets;    // the last one on top
};
