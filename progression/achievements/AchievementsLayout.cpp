/*
 * Fills a prepared layout with the state of the achievements and answers clicks on them.
 * fillList() runs at each appearance and again after a reset. A click stores the id in chosen and
 * leads either to the share box or to a details box, whose content is set once it is shown. The
 * reset command asks first, and the answer comes back through dialogClosed(), with tags telling
 * the two dialogs apart.
 */
#include "progression/achievements/AchievementsLayout.h"

#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "media/ImageLoaderThread.h"
#include "online/social/SocialPosting.h"
#include "progression/achievements/AchievementsMng.h"
#include "ui/Screens.h"
#include "ui/dialogs/ShareLink.h"
#include "ui/widgets/Label.h"

namespace
{
constexpr DialogTag resetTag = 0, detailsTag = 1;

// Used for preloading as well as for the list, so that both agree on the picture.
std::string getPicture(const Achievement& achievement)
{
    return achievement.done ? achievement.image : "achievements/lock_achievement.png";
}

// Shows the real picture even for an achievement that is still locked.
void describe(Widget& box, const Achievement& achievement)
{
    setChildImage(box, "icon", achievement.image);
    setChildText(box, "caption", true, achievement.name);
    setChildText(box, "desc", true, achievement.desc);
}

// The id has to be a known one, as the result of the lookup is used unchecked; buttonClicked() has
// tested it before.
SocialRequest buildShare(const std::string& network, const std::string& id)
{
    const std::string name = localizedText(getAchievements()->getAchievement(id)->name);
    // These two networks get a text alone, the others a link with a picture.
    if (network == "twitter" || network == "googleplus")
        return SocialRequest::shareText(network,
                                        formatString(localizedText("SOCIAL_ACHIEVEMENT_TWITTER_TEMPLATE"), name));
    const std::string picture = shareImageUrl("achievements/" + id + ".png");
    return SocialRequest::shareLink(network, formatString(localizedText("SOCIAL_ACHIEVEMENT_TEMPLATE"), name), picture,
                                    buildPostTypeLink());
}
}

void AchievementsLayout::loadResources(bool asynchronous)
{
    Layout::loadResources(asynchronous);
    if (asynchronous)
        for (const auto& [id, achievement] : getAchievements()->getAchievements())
            preloadImage(getPicture(achievement));
}

void AchievementsLayout::willAppear()
{
    Layout::willAppear();
    fillList();
}

void AchievementsLayout::fillList()
{
    int count = 0, doneCount = 0;
    for (const auto& [id, achievement] : getAchievements()->getAchievements())
    {
        auto* button = findChildOf<JButton>("a" + id);
        if (!button)
            continue;    // told in the log alone, and each time anew: nobody would ever have all
        // Counted after the test for a button, so the progress covers just what the screen shows:
        // three achievements with two buttons, one of them done, give 1 and 2.
        ++count;
        doneCount += achievement.done;
        button->delegate = this;
        setChildText(*button, "atext_name", true, achievement.name);
        setChildText(*button, "atext", true, achievement.desc);
        setChildImage(*button, "icon", getPicture(achievement));
    }

    setChildText(*this, "achi_percent", false, formatString(localizedText("ACHIEVEMENTS_PROGRESS"), doneCount, count));
    setChildVisible("reset", doneCount > 0);
}

// One of them

void AchievementsLayout::buttonClicked(JButton* button)
{
    // Cuts off the leading "a": "a605732" becomes "605732".
    chosen = button->getName().substr(1);
    const Achievement* const achievement = getAchievements()->getAchievement(chosen);
    if (!achievement)
        return;
    // A done achievement gets the details box too where the device has no social support.
    if (achievement->done && Device::instance()->hasSocialSupport())
        return offerToShare(chosen);
    if (!box)
        box = std::make_unique<JMessageBox>("message_box/message_box_achievement.xml");
    fillMessageBox(box.get(), this, detailsTag, "", "DISMISS", "");
}

void AchievementsLayout::dialogShown(Dialog* dialog, DialogTag tag)
{
    // This delegate also serves the reset question, which must keep its own text; hence the test
    // of the tag.
    const Achievement* achievement = getAchievements()->getAchievement(chosen);
    if (tag != detailsTag || !achievement)
        return;
    describe(*dialog, *achievement);
}

void AchievementsLayout::offerToShare(const std::string& id)
{
    if (!shareBox)
        shareBox = std::make_unique<ShareBox>("message_box/message_box_share_achievement.xml");
    // Both functions hold their own copy of the id, so a later change of chosen does not affect
    // them.
    shareBox->ask({.show = [this, id] { describe(*shareBox, *getAchievements()->getAchievement(id)); },
                   .share = [id](const std::string& network) { sendSocialRequest(buildShare(network, id)); }});
}

// Starting over

bool AchievementsLayout::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "reset")
        return false;
    // Without parameters the command counts as handled, but nothing is asked.
    if (!params.empty())
        askBeforeDeleting(this, resetTag, "RESET_ACHIEVEMENTS");
    return true;
}

void AchievementsLayout::dialogClosed(Dialog* dialog, DialogTag tag)
{
    if (tag != resetTag || getAnswer(dialog) != JMessageBox::LeftButton)
        return;
    getAchievements()->resetAll();
    // The layout stays open, so the locks and the progress have to be drawn up anew here.
    fillList();
}
