#pragma once

#include "core/VideoPlaybackDelegate.h"
#include "online/promo/OutsidePicture.h"
#include "online/promo/OutsideTexts.h"
#include "online/promo/PromoOperator.h"
#include "ui/Dialog.h"

// Shows a promotion in a box of its own: after quests and puzzles, and in every so many returns from a new find, as the
// server's settings have it.
class FullscreenPromoOperator : public PromoOperator, public DialogDelegate, public VideoPlaybackDelegate
{
public:
    static FullscreenPromoOperator* instance();    // null without a server
    FullscreenPromoOperator();

    void refresh() override;
    void show();    // nothing while no promotion is ready

    bool onEvent(const Event& event) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    void onVideoStarted() override;
    void onVideoFinished(bool closed) override;

private:
    bool shouldShow() const;
    PromoItem* currentItem();
    void report(const std::string& event) const;

    PromoItem* shown = nullptr;
    bool isOpen = false;
    OutsidePicture background, logo;
    OutsideTexts texts;
};
