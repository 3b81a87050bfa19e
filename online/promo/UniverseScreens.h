#pragma once

#include "online/promo/OutsidePicture.h"
#include "online/promo/UniverseManager.h"
#include "ui/Layout.h"
#include "ui/animation/EffectorGroup.h"

#include <map>

class JButton;
class JImage;

// The pictures of a game in the widgets that show them.
class UniversePictures
{
public:
    void show(Widget& parent, const std::string& child, const UniverseImage& image);    // nothing for an empty one
    void clear();                                                                       // the widgets show their own

private:
    struct Shown
    {
        std::string ownPath;
        OutsidePicture outside;
    };
    std::map<JImage*, Shown> places;
};

// "UniverseGameWidget": another game, whose id is the name of the widget. Hidden while there is nothing to tell of it.
class UniverseGameWidget : public Widget, public UniverseManagerListener
{
public:
    using Widget::Widget;
    void willAppear() override;
    void didDisappear() override;
    void onImageDownloaded() override { refresh(); }

private:
    void refresh();
    UniversePictures pictures;
};

// "UniverseGameLayout": all about the game that the message "game_id" names. Its buttons beckon now and then.
class UniverseGameLayout : public Layout
{
public:
    void willAppear() override;
    void update(double elapsedMs) override;
    void onPause() override;

private:
    void chooseColumns();
    void fillDescription();
    void setupMainButton();
    void fillPlatforms();
    void pulseButtons();
    void pulseButton(JButton* button, int turn);

    UniverseGameInfo game;
    UniversePictures pictures;
    bool hasTwoColumns = false;
    Widget* description = nullptr;    // these are ours, or the screen itself
    Widget* screenshots = nullptr;
    Widget* platforms = nullptr;    // null without such a column
    double msSincePulse = 0;
    EffectorGroup effects;
};
