#include "ui/DialogManager.h"

#include "ui/ChangeWidgetController.h"
#include "ui/Layout.h"
#include "ui/Screens.h"

#include <utility>

void DialogManager::showDialog(Dialog* dialog, DialogLayoutDelegate* presenter, DialogDelegate* delegate, DialogTag tag)
{
    queue.push_back({dialog, presenter, delegate, tag});
    dialog->owner = this;
}

bool DialogManager::isIdle() const
{
    return !current && !previous && queue.empty();
}

bool DialogManager::isSettled() const
{
    return isIdle() || (getCurrentDialog() && state == Idle);
}

Dialog* DialogManager::getCurrentDialog() const
{
    return current ? current->dialog.get() : nullptr;
}

std::optional<DialogManager::DialogRequest> DialogManager::takeNextRequest()
{
    if (queue.empty())
        return std::nullopt;
    const DialogRequest next = queue.front();
    queue.pop_front();
    preparation.start(next.dialog.get());
    return next;
}

void DialogManager::advance()
{
    const std::optional<DialogRequest> unfinished = std::exchange(previous, std::exchange(current, takeNextRequest()));
    state = HidePrevious;
    finish(unfinished);    // when the dialog after it was closed as soon as it showed
}

// Only what stands on a screen gets on with its animation.
static bool isMoving(const Dialog* dialog)
{
    return dialog && dialog->getParent() && dialog->isAnimating();
}

// An answer that leads to another screen would be lost meanwhile.
static bool isScreenChanging()
{
    const ChangeWidgetController* const navigation = getNavigation();
    return navigation && navigation->isBusy();
}

void DialogManager::update(double)
{
    if (!getCurrentLayout())
        return;

    switch (state)
    {
    case Idle:
        if (getCurrentDialog() || isScreenChanging())
            return;
        current = takeNextRequest();    // in place of nothing, or of a dialog that was deleted
        if (!current)
            return;
        [[fallthrough]];
    case HidePrevious:
        state = ShowNext;
        if (previous && previous->dialog)
        {
            previous->dialog->willDisappear();
            return;
        }
        [[fallthrough]];
    case ShowNext:
        if (previous && isMoving(previous->dialog.get()))
            return;
        if (previous && getCurrentDialog() && previous->dialog.get() == getCurrentDialog())
            return finishPrevious();    // asked for again: it has to go before it comes
        if (Dialog* const next = getCurrentDialog(); next && !preparation.advance())
        {
            next->owner = this;    // it may be closed before anybody has seen it
            return;
        }
        state = Appearing;
        showCurrent();
        return;
    case Appearing:
        Dialog* dialog = getCurrentDialog();
        if (isMoving(dialog))
            return;
        state = Idle;
        if (dialog)
            dialog->didAppear();
        return;
    }
}

void DialogManager::showCurrent()
{
    // Whoever is called here may close or delete the dialog.
    const std::optional<DialogRequest> shown = current;
    const auto isStillShown = [&] { return shown->dialog && getCurrentDialog() == shown->dialog.get(); };

    if (shown && shown->dialog)
    {
        Dialog* dialog = shown->dialog.get();
        dialog->owner = this;
        dialog->willAppear();
        const bool isMissing = shown->dialog && !dialog->getXmlFile().empty() && !dialog->isXmlLoaded();
        if (isMissing && isStillShown())
        {
            finishPrevious();
            if (isStillShown())
                advance();    // never presented, but its delegate hears that it is closed
            return;
        }

        if (shown->delegate && isStillShown())
            shown->delegate->dialogShown(dialog, shown->tag);
        if (shown->presenter && isStillShown())
            shown->presenter->showModal(dialog, shown->tag);
        if (isStillShown())
            dialog->update(0);    // places its contents before its first picture
    }
    if (state == Appearing)
        finishPrevious();
}

void DialogManager::finish(std::optional<DialogRequest> request, bool atOnce)
{
    if (!request || !request->dialog)
        return;

    const WidgetPointer<Dialog>& dialog = request->dialog;
    dialog->owner = nullptr;
    if (atOnce)
        dialog->finishClose();
    else
        dialog->didDisappear();
    if (dialog && request->delegate)
        request->delegate->dialogClosed(dialog.get(), request->tag);
    if (dialog && request->presenter)
        request->presenter->hideModal(dialog.get(), request->tag);
}

void DialogManager::finishPrevious()
{
    finish(std::exchange(previous, std::nullopt));
}

void DialogManager::closeAll()
{
    std::deque<DialogRequest> closing;
    closing.swap(queue);
    if (current)
        closing.push_front(*current);
    if (previous)
        closing.push_back(*previous);
    current.reset();
    previous.reset();
    state = Idle;

    for (const DialogRequest& request : closing)
        finish(request, true);
}
