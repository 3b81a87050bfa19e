#include "online/promo/FullscreenPromoOperator.h"

#include "core/Config.h"
#include "core/Device.h"
#include "game/state/GameFlow.h"
#include "online/promo/PromoManager.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/dialogs/WaitScreen.h"

#include <algorithm>
#include <utility>

namespace
{
const std::string backgroundName = "fullscreen_promo_background_image", logoName = "fullscreen_promo_logo_image";
const std::string intervalKey = "count_element_to_show_promo_after_reaction";
const std::string countdownKey = "count_el_last_show_promo_after_reaction";
const std::string lastGameKey = "name_last_show_promo_after_reaction";

void resetCountdown()
{
    config().setInt(countdownKey, config().getInt(intervalKey));
}

void countDown()
{
    const int left = std::min(config().getSignedInt(intervalKey), config().getSignedInt(countdownKey));
    config().setSignedInt(countdownKey, std::max(left, 1) - 1);
}
}

FullscreenPromoOperator* FullscreenPromoOperator::instance()
{
    PromoManager* const manager = getPromotions();
    return manager ? manager->getOperator<FullscreenPromoOperator>() : nullptr;
}

FullscreenPromoOperator::FullscreenPromoOperator() : PromoOperator({"fullscreen"}, {backgroundName, logoName})
{
    for (const char* event : {"event_return_to_game_from_reaction", "event_game_complete"})
        EventDispatcher::instance().subscribe(event, this);
}

void FullscreenPromoOperator::refresh()
{
    shown = nullptr;
    PromoOperator::refresh();
}

bool FullscreenPromoOperator::onEvent(const Event& event)
{
    if (event.name == "event_game_complete")
    {
        if (const Game* const game = event.data.as<Game>(); game && game->isQuest())
            show();
        return false;
    }
    if (shouldShow())
        show();
    countDown();
    return false;
}

// Another game begins a new count.
bool FullscreenPromoOperator::shouldShow() const
{
    const Game* const game = gameFlow() ? gameFlow()->getCurrentGame() : nullptr;
    if (config().getInt(intervalKey) == 0 || !game || !game->isPlayable())
        return false;
    const std::string last = config().getString(lastGameKey);
    const std::string current = gameFlow()->getCurrentGameName();
    if (last == current)
        return config().getSignedInt(countdownKey) <= 0;
    config().setString(lastGameKey, current);
    resetCountdown();
    return false;
}

PromoItem* FullscreenPromoOperator::currentItem()
{
    if (shown)
        return shown;
    shown = findNext();
    if (shown)
        reorderAfter(*shown);
    return shown;
}

void FullscreenPromoOperator::show()
{
    const PromoItem* const item = isOpen ? nullptr : currentItem();
    if (!item)
        return;
    if (WaitScreen* const wait = getWaitScreen())
        wait->show();
    isOpen = true;
    getPromotions()->holdContent();
    resetCountdown();
    report("promo_2_0_fullscreen_promo_shown");
    if (const PromoFile* const video = item->getFile("fullscreen_promo_video"))
        Device::instance()->playVideo(video->getFullPath(), this, false);
    showMessageBoxOfType("message_box/fullscreen_promo.xml", this, 0, "", "");
}

static void showPicture(Dialog& box, const char* name, OutsidePicture& picture, const PromoFile* file)
{
    if (auto* const image = box.findChildOf<JImage>(name))
        picture.show(*image, file ? file->getFullPath() : "");
}

void FullscreenPromoOperator::dialogShown(Dialog* box, DialogTag)
{
    hideWaitScreen();
    if (!shown || !box)
        return;
    showPicture(*box, "promo_background_image", background, shown->getFile(backgroundName));
    showPicture(*box, "promo_logo_image", logo, shown->getFile(logoName));
    texts.show(*box, "message", shown->getText("body"));
}

void FullscreenPromoOperator::dialogClosed(Dialog* dialog, DialogTag)
{
    hideWaitScreen();
    if (shown && getAnswer(dialog) == JMessageBox::MiddleButton)
    {
        report("promo_2_0_fullscreen_promo_click");
        Device::instance()->openURL(shown->getUrl());
    }
    if (dialog)
    {
        showPicture(*dialog, "promo_background_image", background, nullptr);
        showPicture(*dialog, "promo_logo_image", logo, nullptr);
        texts.clear();
    }
    if (const PromoItem* const item = std::exchange(shown, nullptr))
        moveToEnd(*item);
    if (std::exchange(isOpen, false))
        getPromotions()->releaseContent();
}

void FullscreenPromoOperator::report(const std::string& event) const
{
    if (shown)
        getPromotions()->reportEvent(event, shown->getUrl(), &shown->link);
}

void FullscreenPromoOperator::onVideoStarted()
{
    report("promo_2_0_fullscreen_promo_video_started");
}

void FullscreenPromoOperator::onVideoFinished(bool closed)
{
    if (!closed)
        report("promo_2_0_fullscreen_promo_video_watched");
}
