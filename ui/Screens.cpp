#include "ui/Screens.h"

#include "core/Application.h"
#include "ui/ChangeWidgetController.h"
#include "ui/DialogManager.h"
#include "ui/Layout.h"
#include "ui/dialogs/WaitScreen.h"

Screens::Screens() = default;
Screens::~Screens() = default;

static Screens& screens()
{
    return *Published<Screens>::get();
}

Layout* getCurrentLayout()
{
    return screens().getCurrentLayout();
}

std::string getCurrentLayoutName()
{
    return Application::instance()->getCurrentLayoutName();
}

void changeLayout(const std::string& layout, const std::string& transition)
{
    Application::instance()->changeLayout(layout, transition);
}

ofPoint getPointerPosition()
{
    return Application::instance()->getPointerPosition();
}

bool isPlayerFree()
{
    const ChangeWidgetController* const navigation = getNavigation();
    const Layout* const screen = getCurrentLayout();
    return getDialogManager()->isIdle() && !(navigation && navigation->isBusy()) &&
           !(screen && screen->isIntermediate());
}

JMessageBox* showMessageBox(DialogDelegate* delegate, DialogTag tag, const std::string& message,
                            const std::string& first, const std::string& second)
{
    return screens().showMessageBoxOfType("", delegate, tag, message, first, second);
}

JMessageBox* showMessageBoxOfType(const std::string& layoutFile, DialogDelegate* delegate, DialogTag tag,
                                  const std::string& message, const std::string& first, const std::string& second)
{
    return screens().showMessageBoxOfType(layoutFile, delegate, tag, message, first, second);
}

JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                            const std::string& first, const std::string& second)
{
    return screens().fillMessageBox(box, delegate, tag, message, first, second);
}

JMessageBox* askBeforeDeleting(DialogDelegate* delegate, DialogTag tag, const std::string& question)
{
    return showMessageBoxOfType("message_box/message_box_delete.xml", delegate, tag, question, "MESSAGEBOX_YES",
                                "MESSAGEBOX_NO");
}
