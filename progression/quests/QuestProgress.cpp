/*
 * Draws how far the current game has come, each quest in a picture of its own. When a layout
 * appears, the shared willAppear switches between the finished and the unfinished parts, lets
 * showProgress of the layout draw the rest, and then saves the percentage as last viewed. Layouts
 * with moving figures rebuild their movements in showProgress and drive them from update; the
 * others just show and hide children, and children that are missing are passed over.
 */
#include "progression/quests/QuestProgress.h"

#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "ui/animation/EffectorImage.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace
{
// The part of a whole that is done: a number of steps, rounded down. An empty quest is at its start.
int countSteps(int steps, Game::Progress progress)
{
    // Multiplies first, since whole numbers would lose the fraction: 9 steps at 3 of 10 give 27 /
    // 10 = 2, while 3 / 10 would already be 0. The last step is reached only when everything is
    // done.
    return progress.total > 0 ? steps * progress.done / progress.total : 0;
}

std::string numbered(const std::string& name, int number)
{
    // Pads to two digits as the layouts name their children: 7 gives "pos_07", 12 gives "pos_12".
    return name + (number < 10 ? "0" : "") + ofToString(number);
}

// "3/5" reads as 3.
int readCount(Widget& layout, const std::string& name)
{
    // Without a slash the search finds no position and the whole text is read; a missing label
    // counts as 0.
    const auto* const label = layout.findChildOf<Label>(name);
    return label ? ofToInt(label->getText().substr(0, label->getText().find('/'))) : 0;
}
}

void QuestProgress::willAppear()
{
    Layout::willAppear();

    Game* const game = gameFlow()->getCurrentGame();
    if (!game)
        return;
    setChildVisible("objectives", !game->completed);
    setChildVisible("complete", game->completed);
    setChildVisible("play", !game->completed);
    setChildVisible("next", game->completed);
    // Runs before the new percentage is stored, so the game still holds the one last viewed while
    // the layout draws.
    showProgress(*game);
    game->set("last_viewed_progress", ofToString(game->getProgressCounts().getPercent()));
    game->save();
}

void Layout20thProgress::showProgress(Game& game)
{
    static constexpr std::array decades = {"1900s", "1910s", "1920s", "1930s", "1940s",
                                           "1950s", "1960s", "1970s", "1980s", "1990s"};
    Widget* const progress = findChild("progress");
    if (!progress)
        return;

    for (size_t i = 0; i < decades.size(); ++i)
    {
        // A decade is full when none of its available elements has a count of 0. One without
        // available elements is therefore full as well.
        const bool full = std::ranges::all_of(game.getAvailableElements(), [&](const auto& entry)
                                              { return entry.second->group != decades[i] || entry.second->count > 0; });
        // The place in the list gives the name: "pos_00" is the 1900s and "pos_09" the 1990s, so
        // the order of the decades must match the layout.
        auto* const page = progress->findChildOf<JButton>(numbered("pos_", static_cast<int>(i)));
        if (!page)
            continue;
        page->setState(full ? "complete" : "");
        page->setChildVisible("photos", full);
        page->setChildVisible("year", !full);
    }
}

void LayoutDuelProgress::showProgress(Game& game)
{
    static constexpr float span = 45;    // degrees from one end to the other
    // Showing again would otherwise add a second movement to the same arrow.
    movements.clear();
    auto* const arrow = findChildOf<JImage>("arrow");
    if (!arrow)
        return;

    const auto [done, total] = game.getProgressCounts();
    const float part = total > 0 ? static_cast<float>(done) / static_cast<float>(total) : 0;
    // Half done is the middle position. 3 of 4 gives 45 * 0.25 = 11.25 degrees, and the ends lie
    // 22.5 degrees to either side.
    arrow->transform.setRotation(normalizeAngle(span * (part - 0.5f)));
    // The arrow swings only while the outcome is open; at either end it rests.
    if (part > 0 && part < 1)
        movements.addEffector(std::make_unique<EffectorImageRotateSin>(ofPoint(-1, -1), arrow, 3.0f, 0.7f));
}

void LayoutDuelProgress::update(double elapsedMs)
{
    QuestProgress::update(elapsedMs);
    // The movements belong to this class and stand still unless they are driven here.
    movements.update(elapsedMs);
}

void LayoutPrincessProgress::showProgress(Game& game)
{
    std::vector<std::pair<Widget*, Widget*>> lines;    // as written, and crossed out
    // The layout decides how many lines there are: counting starts at "cross_00" and ends at the
    // first number that lacks either of its two pictures.
    for (;;)
    {
        const std::string name = numbered("cross_", static_cast<int>(lines.size()));
        Widget* const written = findChild(name + "_1", true);
        Widget* const crossed = findChild(name + "_2", true);
        if (!written || !crossed)
            break;
        lines.emplace_back(written, crossed);
    }

    const int last = countSteps(static_cast<int>(lines.size()) - 1, game.getProgressCounts());
    for (int i = 0; const auto& [written, crossed] : lines)
    {
        written->setVisible(i > last);
        crossed->setVisible(i <= last);
        ++i;
    }
}

void LayoutQADProgress::showProgress(Game& game)
{
    movements.clear();
    auto* const angel = findChildOf<JImage>("angel");
    auto* const demon = findChildOf<JImage>("demon");
    const Widget* const start = findChild("start_point", true);
    if (!angel || !demon || !start)
        return;

    // The figures follow the numbers written in the layout's labels, not the game's counts, so the
    // labels must be filled before this runs. This one gives the height of a single step.
    const auto step = static_cast<float>(readCount(*this, "count_text"));
    // Taller steps make for slower hovering: a step of 20 gives about 0.63. An empty or missing
    // label gives 0 instead of a division by zero.
    const float speed = step > 0 ? 4 * std::numbers::pi_v<float> / step : 0;
    const float bottom = start->getPosition().y;
    // Each point lifts a figure by one step: from a bottom of 400, 3 points at 20 each lead to
    // 340. The opposite signs make the two sway in opposite directions.
    hover(*angel, bottom - static_cast<float>(readCount(*this, "number_1")) * step, -std::numbers::pi_v<float>, speed);
    hover(*demon, bottom - static_cast<float>(readCount(*this, "number_2")) * step, std::numbers::pi_v<float>, speed);
}

void LayoutQADProgress::hover(JImage& figure, float y, float amplitudeX, float speed)
{
    figure.setPositionXY(figure.getOriginalRect().x, y);    // not where it hovered last time
    movements.addEffector(std::make_unique<EffectorWidgetMoveSin>(
        &figure, ofPoint(speed, speed), ofPoint(amplitudeX, std::numbers::pi_v<float>), ofPoint()));
}

void LayoutQADProgress::update(double elapsedMs)
{
    QuestProgress::update(elapsedMs);
    movements.update(elapsedMs);
}

void LayoutSantaProgress::showProgress(Game& game)
{
    struct Recipient
    {
        std::string name;
        std::vector<std::string> presents;
    };
    static const std::vector<Recipient> recipients = {
        {"zombie", {"Brains present"}},
        {"dragon", {"Gold present"}},
        {"drakula", {"Sunglasses present"}},
        {"cthulhu", {"Sacrifice present"}},
        {"emperor", {"Death star present"}},
        {"robot", {"Rum present", "Absinthe present", "Beer present", "Tequila present", "Vodka present"}},
        {"physicist", {"Philosophers stone present"}},
        {"seer", {"Crystall ball present"}},
        {"singer", {"Guitar present"}},
        {"hero", {"Joker present"}},
    };

    for (const auto& [name, presents] : recipients)
    {
        // One missing present is enough to leave the recipient unhappy, which matters for the
        // robot with its five.
        const bool happy =
            std::ranges::all_of(presents, [&](const std::string& present) { return game.isElementReady(present); });
        setChildVisible(name + "_01", !happy);
        setChildVisible(name + "_02", happy);
    }
    // Hides the child "robot" under the adult filter, whatever the loop has chosen for its two
    // pictures.
    setChildVisible("robot", !game.adultFilter);
}

void LayoutSurvivorProgress::showProgress(Game& game)
{
    const Game::Progress counts = game.getProgressCounts();
    // An empty quest has 0 of 0 and must not pass for finished.
    const bool done = counts.total > 0 && counts.done == counts.total;
    const std::string& last = game.rememberedElement;
    // The remembered element decides the ending; anything but these two names, even none, counts
    // as success.
    const std::string ending = last == "Death"     ? "complete_killed"
                               : last == "Torture" ? "complete_torture"
                                                   : "complete_success";
    // Goes through all three so that a picture from an earlier showing is hidden again.
    for (const char* name : {"complete_success", "complete_killed", "complete_torture"})
        if (Widget* picture = findChild(name))
            picture->setVisible(done && name == ending);

    Widget* const progress = findChild("progress");
    if (!progress)
        return;
    progress->setVisible(!done);
    std::vector<Widget*> marks;
    while (Widget* mark = progress->findChild(numbered("pos_", static_cast<int>(marks.size())), true))
        marks.push_back(mark);
    // Here a single mark shows the position, unlike the crossed out lines, which add up. With 11
    // marks there are 10 steps, so 37 of 100 shows "pos_03" alone.
    const int reached = countSteps(static_cast<int>(marks.size()) - 1, counts);
    for (int i = 0; Widget * mark : marks)
        mark->setVisible(i++ == reached);
}
