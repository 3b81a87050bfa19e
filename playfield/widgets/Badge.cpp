/*
 * Turns a number into one picture of a list. The base class takes the number from the integer data
 * of events; the others count new games, measure progress since the last look, or have the
 * artifact manager check again. Each derived willAppear() calls the one of Badge first, because
 * that sets the count to 0 and would wipe out a number set before it.
 */
#include "playfield/widgets/Badge.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "progression/artifacts/ArtifactMng.h"

#include <algorithm>

void Badge::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    if (const std::string events = getXmlAttribute(element, "events"); !events.empty())
        eventNames = splitString(events, ";, ", true);
    // Pictures in the element replace the earlier list instead of adding to it; without any, the
    // earlier list stays.
    if (element->FirstChildElement("File"))
        imageNames.clear();
    for (auto* file : getXmlChildren(element, "File"))
        if (const std::string name = getXmlText(file); !name.empty())
            imageNames.push_back(name);
}

void Badge::setCount(int count)
{
    // With three pictures a count of 2 takes index 1, and 7 is capped to index 2. A count of 0 or
    // less, or an empty list, gives an empty path.
    const int shown = std::min(count, static_cast<int>(imageNames.size()));
    setImagePath(shown > 0 ? imageNames[shown - 1] : "");
    // A size from the layout is kept; the picture decides only where width or height is 0.
    if (getBounds().width == 0 || getBounds().height == 0)
        fitToImage(true);
}

void Badge::willAppear()
{
    setCount(0);
    JImage::willAppear();
    hearWhileShown(eventNames);
}

bool Badge::onEvent(const Event& event)
{
    if (const int* count = event.data.as<int>())
        setCount(*count);
    return false;
}

// Games

void EpisodeBadge::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Badge::loadFromXml(basePath, element);
    gameType = getXmlAttribute(element, "game_type", gameType);
}

void EpisodeBadge::willAppear()
{
    Badge::willAppear();
    countNewGames();
}

// Replaces the handler of the base, so the event's data is ignored and any event just prompts a
// new count.
bool EpisodeBadge::onEvent(const Event&)
{
    countNewGames();
    return false;
}

void EpisodeBadge::countNewGames()
{
    const GameFlow& flow = *gameFlow();
    const std::set<std::string> packages = flow.packageList.getPackageNames();
    setCount(static_cast<int>(std::ranges::count_if(packages,
                                                    [&](const std::string& package)
                                                    {
                                                        const Game* game = flow.getGame(package);
                                                        return game && game->getEpisode()->gameType == gameType &&
                                                               ofToInt(getPropertyOr(game, "new", "")) != 0;
                                                    })));
}

void QuestProgressBadge::willAppear()
{
    Badge::willAppear();
    Game* game = gameFlow()->getCurrentGame();
    if (!game)
        return;

    const Game::Progress progress = game->getProgressCounts();
    const int percent = progress.getPercent();
    // Integer division keeps whole tenths only: from 37 to 58 percent is 21 / 10 = 2. A gain below
    // 10 gives 0 and hides the badge.
    const int gained = (percent - ofToInt(getPropertyOr(game, "last_viewed_progress", ""))) / 10;
    setCount(gained);
    setVisible(gained > 0);
    if (getParent())
        getParent()->markLayoutDirty();
}

void ArtifactsBadge::willAppear()
{
    Badge::willAppear();
    // Comes after the base has begun to listen, so that an event sent during the check can reach
    // this badge.
    if (ArtifactMng* artifacts = getArtifacts())
        artifacts->checkNewArtifacts();
}
