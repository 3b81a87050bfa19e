/*
 * Finds things in the game's reports of its screen and acts on them through xdotool. A report is
 * split at tabs: first the number of inputs and the name of the screen, then items as "path x y".
 * Keys, clicks and drags raise inputs, and look() accepts a report only with that same number, so
 * nothing is read from a screen older than the last of them. The waiting methods poll look() or
 * find() through waitFor(), which throws when the game ends or time runs out.
 */
#include "robot/RobotPlayer.h"

#include "app/ScreenReport.h"

#include <Poco/StringTokenizer.h>
#include <cstdlib>
#include <stdexcept>

using Poco::Process;

void RobotPlayer::press(const std::string& key)
{
    screen.control({"key", "--delay", "0", key});    // held for a moment too long, it would type more than once
    ++inputs;
}

// What the game reports of its screen

std::vector<std::string> RobotPlayer::look() const
{
    const Poco::StringTokenizer parts(getSight(), "\t");
    std::vector<std::string> seen(parts.begin(), parts.end());
    // The space keeps numbers apart: after 1 input, "1 " fits "1 shop" but not "12 shop".
    const std::string latest = std::to_string(inputs) + " ";
    if (seen.empty() || !seen[0].starts_with(latest))
        return {};
    seen[0].erase(0, latest.size());
    return seen;
}

std::optional<RobotPlayer::Place> RobotPlayer::find(const std::string& item) const
{
    for (const std::string& seen : look())
    {
        const Poco::StringTokenizer words(seen, " ");
        // An item has exactly three words, so a screen name of one word is passed over. The first
        // match wins.
        if (words.count() == 3 && isNamed(words[0], item))
            return Place{std::stoi(words[1]), std::stoi(words[2])};
    }
    return std::nullopt;
}

void RobotPlayer::waitFor(const std::string& what, const std::function<bool()>& isThere)
{
    // The result is kept, because asking the condition again after the wait could give another
    // answer.
    bool found = false;
    waitUntil([&] { return (found = isThere()) || hasEnded(); });
    if (found)
        return;
    const std::string threads = hasEnded() ? "" : describeThreads();
    // Even without patience this notices a game that has ended, and completes the log with its
    // crash before getLog() is read below.
    waitForEnd(Seconds(0));
    throw std::runtime_error("There is no " + what + " after " + std::to_string(inputs) +
                             " inputs, but this: " + getSight() + "\n" + getLog() + threads);
}

std::string RobotPlayer::getScreen()
{
    waitFor("rest", [this] { return !look().empty(); });
    return look()[0];
}

bool RobotPlayer::sees(const std::string& item)
{
    getScreen();
    return find(item).has_value();
}

void RobotPlayer::lookForScreen(const std::string& name)
{
    waitFor("screen " + name, [&] { return look().size() > 0 && look()[0] == name; });
}

void RobotPlayer::lookFor(const std::string& item)
{
    waitForPlace(item);
}

RobotPlayer::Place RobotPlayer::waitForPlace(const std::string& item)
{
    std::optional<Place> place;
    // The place is stored as it is found. When nothing is found waitFor() throws, so the optional
    // is never empty below.
    waitFor(item, [&] { return (place = find(item)).has_value(); });
    return *place;
}

std::vector<std::string> RobotPlayer::getItemsIn(const std::string& parent)
{
    getScreen();
    std::vector<std::string> items;
    const std::string folder = "/" + parent + "/";
    // For the parent "bank", "/shop/bank/buy 10 20" has the folder at 5 and the space at 14; the
    // 14 - 5 - 6 = 3 letters after the folder are "buy".
    for (const std::string& seen : look())
        if (const size_t place = seen.find(folder); place != std::string::npos)
            items.push_back(seen.substr(place + folder.size(), seen.find(' ', place) - place - folder.size()));
    return items;
}

void RobotPlayer::click(const std::string& item)
{
    const Place place = waitForPlace(item);
    click(place.x, place.y);
}

void RobotPlayer::click(int x, int y)
{
    const int steadiness = 12;    // whoever presses again at the same place is taken for hasty
    // The shift starts from the last click, not from the wanted place: after (100, 100), a click
    // at (105, 95) goes to (112, 95). The shifted place is the one remembered, so the next
    // comparison is with where the pointer really was.
    if (std::abs(x - lastClick.x) < steadiness && std::abs(y - lastClick.y) < steadiness)
        x = lastClick.x + steadiness;
    lastClick = {x, y};
    screen.control({"mousemove", std::to_string(x), std::to_string(y), "sleep", "0.05", "mousedown", "1", "sleep",
                    "0.05", "mouseup", "1"});
    ++inputs;
}

void RobotPlayer::drag(const std::string& item, const std::string& onto)
{
    // Both places are looked up before the button goes down, so that the drag itself can't disturb
    // the search.
    const Place from = waitForPlace(item), to = waitForPlace(onto);
    const auto move = [](int x, int y) {
        return Process::Args{"mousemove", std::to_string(x), std::to_string(y), "sleep", "0.05"};
    };
    Process::Args arguments = move(from.x, from.y);
    // The pointer stops halfway with the button held, so there is movement before the goal: from
    // (100, 300) to (300, 100) it passes (200, 200).
    for (const Process::Args& step : {Process::Args{"mousedown", "1"}, move((from.x + to.x) / 2, (from.y + to.y) / 2),
                                      move(to.x, to.y), Process::Args{"mouseup", "1"}})
        arguments.insert(arguments.end(), step.begin(), step.end());
    screen.control(arguments);
    ++inputs;
}

void RobotPlayer::scroll(int clicks)
{
    // X knows the wheel as buttons, 4 for up and 5 for down. The inputs aren't raised here, so
    // look() goes on accepting reports with the earlier number.
    screen.control({"click", "--repeat", std::to_string(std::abs(clicks)), "--delay", "50", clicks > 0 ? "4" : "5"});
}
