#include "online/promo/UniverseScreens.h"

#include "core/EventDispatcher.h"
#include "online/promo/UniverseManager.h"
#include "ui/animation/Actions.h"
#include "ui/animation/EffectorChain.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace
{
constexpr std::size_t mostInOneColumn = 5;
constexpr int mostPlatforms = 10;

void leadTo(JButton* button, const UniverseButton& target, bool isCounted = true)
{
    if (!button)
        return;
    button->clearCommands();
    button->addCommand("url", target.click, "");
    if (isCounted)
        button->addCommand("send_univers_banner_stat", target.id, "");
}

std::string numbered(const std::string& name, int number)
{
    return name + std::to_string(number);
}
}

void UniversePictures::show(Widget& parent, const std::string& child, const UniverseImage& image)
{
    auto* const place = image.uri.empty() ? nullptr : parent.findChildOf<JImage>(child);
    if (!place)
        return;
    const auto [shown, isNew] = places.try_emplace(place);
    if (isNew)
        shown->second.ownPath = place->imagePath;
    if (image.cached)
        shown->second.outside.show(*place, image.uri);
    else
        place->setImagePath(image.uri);
    place->fitToImage(true);
}

void UniversePictures::clear()
{
    for (auto& [place, shown] : places)
    {
        shown.outside.clear(*place);
        place->setImagePath(shown.ownPath);
    }
}

// One among others

void UniverseGameWidget::willAppear()
{
    Widget::willAppear();
    refresh();
    if (UniverseManager* const manager = getUniverse())
        manager->addListener(*this);
}

void UniverseGameWidget::didDisappear()
{
    if (UniverseManager* const manager = getUniverse())
        manager->removeListener(*this);
    Widget::didDisappear();
}

void UniverseGameWidget::refresh()
{
    UniverseManager* const manager = getUniverse();
    const UniverseGameInfo game = manager ? manager->getGame(getName()) : UniverseGameInfo();
    setVisible(manager && game.shown);
    if (!isVisible())
        return;

    pictures.show(*this, "baner_img", game.banner);
    int link = 2, platform = 0;
    const bool showsPlatforms = findChild("platforms", true);
    for (const UniverseButton& button : game.buttons)
    {
        if (button.type == UniverseButton::Banner || button.type == UniverseButton::Main)
        {
            leadTo(findChildOf<JButton>(numbered("but", link)), button);
            pictures.show(*this, numbered("but", link) + "_img", button.image);
            --link;
        }
        else if (button.type == UniverseButton::Platform && showsPlatforms && !button.image.uri.empty() &&
                 platform <= mostPlatforms)
            pictures.show(*this, numbered("pl", platform++), button.image);
    }
}

// A screen of its own

void UniverseGameLayout::willAppear()
{
    Layout::willAppear();
    const std::string id = getMessageQueue()->getMessage("game_id");
    UniverseManager* const manager = getUniverse();
    game = manager ? manager->getGame(id) : UniverseGameInfo();
    sendTextEvent("event_open_game_universe", nullptr, id);

    pictures.clear();    // of the game before
    pictures.show(*this, "logo_up", game.gameImage);
    pictures.show(*this, "logo_bottom", game.gameImage2);
    chooseColumns();
    setupMainButton();
    fillDescription();
    fillPlatforms();
}

void UniverseGameLayout::chooseColumns()
{
    hasTwoColumns = game.buttons.size() > mostInOneColumn && findChild("platforms_2col", true);
    const auto choose = [this](const std::string& name)
    {
        setChildVisible(name + "_1col", !hasTwoColumns);
        setChildVisible(name + "_2col", hasTwoColumns);
        return findChild(name + (hasTwoColumns ? "_2col" : "_1col"), true);
    };
    const auto orScreen = [this](Widget* column) { return column ? column : this; };
    description = orScreen(choose("desc"));
    screenshots = orScreen(choose("screenshots"));
    platforms = choose("platforms");
}

void UniverseGameLayout::setupMainButton()
{
    const auto main = std::ranges::find(game.buttons, UniverseButton::Main, &UniverseButton::type);
    auto* const button = findChildOf<JButton>("but_main_1");
    if (!button || !findChild("mainbut", true))
        return;
    button->clearCommands();
    if (main == game.buttons.end())
        return;
    pictures.show(*this, "but_img_main_1", main->image2);
    if (button->fitToChildren(false))
        button->fitToChildrenUpwards();
    leadTo(button, *main, false);
}

void UniverseGameLayout::fillDescription()
{
    pictures.show(*description, "icon", game.icon);
    for (int i = 0; i < 4; ++i)
        setChildText(*description, numbered("desc", i + 1), true, game.descriptions[i]);
    int number = 1;
    for (const UniverseImage& screenshot : game.screenshots)
        pictures.show(*screenshots, numbered("screenshot", number++), screenshot);
}

void UniverseGameLayout::fillPlatforms()
{
    for (int i = 1; i <= mostPlatforms; ++i)
    {
        if (auto* const picture = findChildOf<JImage>(numbered("pl", i)))
            picture->clearImage();
        if (auto* const button = findChildOf<JButton>(numbered("bpl", i)))
            button->clearCommands();
    }
    if (!platforms)
        return;

    int number = 1;
    const bool hasMainButton = findChild("mainbut", true);
    for (const UniverseButton& button : game.buttons)
    {
        if (button.type == UniverseButton::Main && hasMainButton)
            continue;
        pictures.show(*platforms, numbered("pl", number), button.image2);
        leadTo(platforms->findChildOf<JButton>(numbered("bpl", number)), button);
        ++number;
    }
    for (const char* side : {"left_platforms", "right_platforms"})
        if (Widget* const column = platforms->findChild(side, true))
            column->fitToChildren(false);
}

void UniverseGameLayout::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    msSincePulse += elapsedMs;
    if (msSincePulse > 5000 && platforms && !platforms->getChildren().empty())
    {
        msSincePulse = 0;
        pulseButtons();
    }
    effects.update(elapsedMs);
}

// From top to bottom, and the left column before the right one.
void UniverseGameLayout::pulseButtons()
{
    int turn = 1;
    if (auto* const main = findChildOf<JButton>("but_main_1"))
        pulseButton(main, hasTwoColumns ? turn : turn++);
    const int count = static_cast<int>(game.buttons.size()), step = hasTwoColumns ? 2 : 1;
    for (int first = 1; first <= step; ++first)
        for (int number = first; number <= count; number += step)
            pulseButton(platforms->findChildOf<JButton>(numbered("bpl", number)), turn++);
}

void UniverseGameLayout::pulseButton(JButton* button, int turn)
{
    if (!button)
        return;
    const ofPoint usual(1, 1, 1), large(1.1f, 1.1f, 1.1f);
    auto chain = std::make_unique<EffectorChain>();
    chain->addEffector(std::make_unique<ActionWait>(turn * 100.0));
    for (int i = 0; i < 2; ++i)
    {
        chain->addEffector(std::make_unique<ActionScale>(button, usual, large, 100, easeSinDiminish));
        chain->addEffector(std::make_unique<ActionScale>(button, large, usual, 100, easeSinDiminish));
    }
    effects.addEffector(std::move(chain));
}

void UniverseGameLayout::onPause()
{
    pendingLayoutName = "back";
}
