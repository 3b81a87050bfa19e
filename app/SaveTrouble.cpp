#include "app/SaveTrouble.h"

#include "core/Config.h"
#include "core/SaveQueue.h"
#include "ui/JMessageBox.h"

#include <map>

static const std::map<std::string, std::string> sentences = {
    {"event_save_failed", "MESSAGEBOX_SAVE_FAILED"},
    {"event_save_repaired", "MESSAGEBOX_SAVE_REPAIRED"},
    {"event_save_lost", "MESSAGEBOX_SAVE_LOST"},
    {"event_save_unreadable", "MESSAGEBOX_SAVE_UNREADABLE"},
};

SaveTrouble::SaveTrouble()
{
    for (const auto& [event, sentence] : sentences)
        EventDispatcher::instance().subscribe(event, this);
    EventDispatcher::instance().subscribe("event_save_works_again", this);
}

bool SaveTrouble::onEvent(const Event& event)
{
    if (event.name == "event_save_works_again")
        told.erase("event_save_failed");
    else if (told.insert(event.name).second)
        Application::instance()->addSetupStep(    // when there is a screen to say it on
            [sentence = sentences.at(event.name)]
            { Application::instance()->showMessageBox(nullptr, 0, sentence, "DISMISS"); });
    return false;
}

void SaveTrouble::quit()
{
    config().save();
    if (SaveQueue::instance().finish())
        Application::instance()->quit();
    else
        Application::instance()->showMessageBox(this, 0, "MESSAGEBOX_QUIT_UNSAVED", "MESSAGEBOX_TRY_AGAIN",
                                                "MESSAGEBOX_QUIT_ANYWAY");
}

void SaveTrouble::dialogClosed(Dialog* dialog, DialogTag)
{
    const auto* box = dynamic_cast<JMessageBox*>(dialog);
    if (box && box->getResult() == JMessageBox::LeftButton)
        quit();
    else if (box && box->getResult() == JMessageBox::RightButton)
        Application::instance()->quit();
}
