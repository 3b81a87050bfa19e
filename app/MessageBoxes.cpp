#include "app/GameApplication.h"
#include "ui/JMessageBox.h"

namespace
{
constexpr DialogTag exitTag = 2;
}

JMessageBox* GameApplication::showMessageBox(DialogDelegate* delegate, DialogTag tag, const std::string& message,
                                             const std::string& first, const std::string& second)
{
    return showMessageBoxOfType("", delegate, tag, message, first, second);
}

JMessageBox* GameApplication::showMessageBoxOfType(const std::string& layoutFile, DialogDelegate* delegate,
                                                   DialogTag tag, const std::string& message, const std::string& first,
                                                   const std::string& second)
{
    return managers->screens.showMessageBox(layoutFile, delegate, tag, message, first, second);
}

JMessageBox* GameApplication::fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag,
                                             const std::string& message, const std::string& first,
                                             const std::string& second)
{
    return managers->screens.fillMessageBox(box, delegate, tag, message, first, second);
}

void GameApplication::confirmExitGame()
{
    if (exitBoxShown)
        return;
    exitBoxShown = true;
    const std::string question = Localization::getRandomString("MESSAGEBOX_EXIT_GAME");
    showMessageBox(this, exitTag, question, "MESSAGEBOX_YES", "MESSAGEBOX_NO");
}

void GameApplication::dialogClosed(Dialog* dialog, DialogTag tag)
{
    if (tag != exitTag)
        return;
    exitBoxShown = false;
    const auto* box = dynamic_cast<JMessageBox*>(dialog);
    if (box && box->getResult() == JMessageBox::LeftButton)
        endGame();
}
