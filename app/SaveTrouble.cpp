#include "app/SaveTrouble.h"

#include "core/Application.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "framework/AppGlutWindow.h"
#include "game/profiles/ProfileList.h"
#include "ui/JMessageBox.h"
#include "ui/MessageBoxPool.h"
#include "ui/Screens.h"
#include "ui/text/Localization.h"

#include <Poco/String.h>
#include <algorithm>

namespace
{
constexpr DialogTag unsavedTag = 0;

struct News
{
    std::string event, sentence;
};
const News allNews[] = {
    {"event_save_homeless", "MESSAGEBOX_SAVE_HOMELESS"},     {"event_save_failed", "MESSAGEBOX_SAVE_FAILED"},
    {"event_save_repaired", "MESSAGEBOX_SAVE_REPAIRED"},     {"event_save_lost", "MESSAGEBOX_SAVE_LOST"},
    {"event_save_unreadable", "MESSAGEBOX_SAVE_UNREADABLE"},
};
}

SaveTrouble::SaveTrouble()
{
    for (const News& news : allNews)
        EventDispatcher::instance().subscribe(news.event, this);
}

bool SaveTrouble::onEvent(const Event& event)
{
    const News* const news = std::ranges::find(allNews, event.name, &News::event);
    const DialogTag tag = 1 + (news - allNews);
    if (!shown.insert(tag).second)
        return false;    // one box speaks for all files that it happens to
    const std::string* const place = event.data.as<std::string>();
    const auto show = [this, tag, sentence = news->sentence, place = place ? *place : ""]
    {
        const std::string text = Localization::instance()->getString(sentence);
        const std::string path = Poco::replace(place, "/", "/|");    // where a long one may break
        showMessageBox(this, tag, formatString(text, path), "DISMISS");
    };
    Application::instance()->addSetupStep(show);    // when there is a screen to say it on
    return false;
}

void SaveTrouble::quit()
{
    if (!questions.isIdle())
        return;
    saveProgress();
    if (SaveQueue::instance().finish())
        return Application::instance()->quit();

    if (AppGlutWindow* const window = AppGlutWindow::instance())
        window->restore();    // a minimised game can be closed, too
    JMessageBox* const question = getMessageBoxPool()->acquire();
    question->setPrice("");
    question->setTexts("MESSAGEBOX_QUIT_UNSAVED", "MESSAGEBOX_TRY_AGAIN", "MESSAGEBOX_QUIT_ANYWAY");
    questions.showDialog(question, getDialogRoom(), this, unsavedTag);
}

void SaveTrouble::update(double elapsedMs)
{
    questions.update(elapsedMs);
}

bool SaveTrouble::dismissQuestion()
{
    Dialog* const question = questions.getCurrentDialog();
    if (question)
        question->dismiss();
    return question != nullptr;
}

void SaveTrouble::dialogClosed(Dialog* dialog, DialogTag tag)
{
    shown.erase(tag);
    const int answer = tag == unsavedTag ? getAnswer(dialog) : JMessageBox::Open;
    if (answer == JMessageBox::LeftButton)
        quit();
    else if (answer == JMessageBox::RightButton)
        Application::instance()->quit();
}
