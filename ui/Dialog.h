#pragma once

#include "core/Published.h"
#include "ui/DialogTag.h"
#include "ui/Widget.h"
#include "ui/animation/Effector.h"
#include "ui/animation/EffectorChain.h"

class Dialog;
class DialogManager;

// Whoever asked for a dialog. When it goes away first, nobody is told.
class DialogDelegate
{
public:
    virtual ~DialogDelegate() = default;
    virtual void dialogShown(Dialog* dialog, DialogTag tag) {}
    virtual void dialogClosed(Dialog* dialog, DialogTag tag) {}

    LinkAnchor linkAnchor;
};

// Whoever has the room to show a dialog: a screen or the application.
class DialogLayoutDelegate
{
public:
    virtual ~DialogLayoutDelegate() = default;
    virtual void showModal(Widget* widget, DialogTag tag) = 0;
    virtual void hideModal(Widget* widget, DialogTag tag) = 0;    // never deletes it

    LinkAnchor linkAnchor;
};

// The application's, above all screens.
inline DialogLayoutDelegate* getDialogRoom()
{
    return Published<DialogLayoutDelegate>::get();
}

// A widget that is shown above the screen and takes all input. Ask a DialogManager to show it.
// <Dialog animate="EfxPopup" play_list="calm">; the properties "sfx_dlg_appear" and "sfx_dlg_dismiss" name its sounds.
class Dialog : public Widget, public EffectorDelegate
{
public:
    explicit Dialog(const std::string& name = "");
    ~Dialog() override;

    virtual void close();          // starts the dismissal; once, and only while it is the dialog shown
    virtual void finishClose();    // gone at once, without animation
    virtual void onClose() {}      // before the close that the player asked for with the back key
    virtual void dismiss();        // onClose, then close

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    bool touchDown(const ofPoint& point) override;    // swallowed while it appears or goes
    void update(double elapsedMs) override;
    void effectorFinished(Effector* effector) override;

    bool isAnimating() const;
    bool isManaged() const { return static_cast<bool>(owner); }    // it waits, or is shown, or goes

    // Plays the sound that the widget's property names, when sound effects are on.
    static void playSound(const std::string& key, const Widget* widget);

    std::string animate;     // the widget effector that shows it and, backwards, takes it away; "": none
    std::string playList;    // music while it is shown; "": as before

protected:
    void setHeight(float height);    // its middle stays where it is

    EffectorChain appearChain;
    bool closing = false;

private:
    friend class DialogManager;
    void animateWith(EffectorModifier modifier, double duration, bool backwards);
    void place();

    Link<DialogManager> owner;    // from when it is asked for until it has gone
    ofRectangle savedRect;        // its place while nothing moves it
    int ownAnchor = 0;
    std::string previousPlayList;
};
