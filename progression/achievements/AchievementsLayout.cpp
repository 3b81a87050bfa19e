#include "progression/achievements/AchievementsLayout.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "progression/achievements/AchievementsMng.h"
#include "ui/widgets/Label.h"

namespace
{
constexpr DialogTag resetTag = 0, detailsTag = 1;

AchievementsMng& getAchievements()
{
    return *Application::instance()->getAchievements();
}

void setText(Widget& parent, const std::string& label, const std::string& key)
{
    if (auto* text = parent.findChildOf<Label>(label))
        text->setText(true, key);
}

void setPicture(Widget& parent, const std::string& path)
{
    if (auto* icon = parent.findChildOf<JImage>("icon"))
        icon->setImagePath(path);
}
}

void AchievementsLayout::willAppear()
{
    Layout::willAppear();
    fillList();
}

void AchievementsLayout::fillList()
{
    int doneCount = 0;
    for (const auto& [id, achievement] : getAchievements().getAchievements())
    {
        doneCount += achievement.done;
        auto* button = findChildOf<JButton>("a" + id);
        if (!button)
            continue;
        button->delegate = this;
        setText(*button, "atext_name", achievement.name);
        setText(*button, "atext", achievement.desc);
        setPicture(*button, achievement.done ? achievement.image : "achievements/lock_achievement.png");
    }

    if (auto* progress = findChildOf<Label>("achi_percent"))
        progress->setText(false, formatString(localizedText("ACHIEVEMENTS_PROGRESS"), doneCount,
                                              getAchievements().getAchievements().size()));
    setChildVisible("reset", doneCount > 0);
}

// One of them

void AchievementsLayout::buttonClicked(JButton* button)
{
    chosen = button->getName().substr(1);
    if (!getAchievements().getAchievement(chosen))
        return;
    if (!box)
        box = std::make_unique<JMessageBox>("message_box/message_box_achievement.xml");
    Application::instance()->fillMessageBox(box.get(), this, detailsTag, "", "DISMISS", "");
}

void AchievementsLayout::dialogShown(Dialog* dialog, DialogTag tag)
{
    const Achievement* achievement = getAchievements().getAchievement(chosen);
    if (tag != detailsTag || !achievement)
        return;
    setPicture(*dialog, achievement->image);
    setText(*dialog, "caption", achievement->name);
    setText(*dialog, "desc", achievement->desc);
}

// Starting over

bool AchievementsLayout::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "reset")
        return false;
    if (!params.empty())
        Application::instance()->showMessageBox(this, resetTag, "RESET_ACHIEVEMENTS", "MESSAGEBOX_YES",
                                                "MESSAGEBOX_NO");
    return true;
}

void AchievementsLayout::dialogClosed(Dialog* dialog, DialogTag tag)
{
    const auto* answered = dynamic_cast<JMessageBox*>(dialog);
    if (tag != resetTag || !answered || answered->getResult() != JMessageBox::LeftButton)
        return;
    getAchievements().resetAll();
    fillList();
}
