#pragma once

#include "core/Published.h"
#include "ui/Dialog.h"
#include "ui/Preparation.h"

#include <deque>
#include <optional>

// Shows dialogs one after another. For each: willAppear, dialogShown, showModal, its animation, didAppear; after its
// close: willDisappear, its animation, the next one's first three calls, didDisappear, dialogClosed, hideModal.
class DialogManager : public IUpdatable
{
public:
    // The dialog stays its owner's. Deleted while it waits or shows, it is dropped, and its delegate hears nothing
    // more.
    void showDialog(Dialog* dialog, DialogLayoutDelegate* presenter, DialogDelegate* delegate, DialogTag tag);
    void update(double elapsedMs) override;    // waits while there is no current screen
    void finishPrevious();                     // the dialog that is going, without the rest of its animation
    void closeAll();                           // at once; also what waits, but not what is asked for meanwhile

    bool isIdle() const;                 // nothing shown, nothing going, nothing waiting
    bool isSettled() const;              // idle, or one stands where the player can answer it
    Dialog* getCurrentDialog() const;    // shown or appearing; null for none

    LinkAnchor linkAnchor;

private:
    friend class Dialog;

    struct DialogRequest
    {
        WidgetPointer<Dialog> dialog;
        Link<DialogLayoutDelegate> presenter;
        Link<DialogDelegate> delegate;
        DialogTag tag = 0;
    };
    enum State
    {
        Idle,
        HidePrevious,
        ShowNext,
        Appearing
    };

    void advance();    // the current dialog goes, the next request becomes current
    std::optional<DialogRequest> takeNextRequest();
    void showCurrent();
    static void finish(std::optional<DialogRequest> request, bool atOnce = false);

    std::deque<DialogRequest> queue;
    std::optional<DialogRequest> previous;    // going
    std::optional<DialogRequest> current;     // shown or appearing
    State state = Idle;
    Preparation preparation;    // of the current dialog
};

inline DialogManager* getDialogManager()
{
    return Published<DialogManager>::get();
}
