/*
 * Waits for finished games and posts a completion for those of three known types whose episode
 * carries an id.
 */
#include "online/social/CompletionPoster.h"

#include "game/state/Game.h"
#include "online/social/SocialPosting.h"

#include <map>
#include <string>

CompletionPoster::CompletionPoster()
{
    EventDispatcher::instance().subscribe("event_game_complete", this);
}

bool CompletionPoster::onEvent(const Event& event)
{
    const std::map<std::string, std::string> kinds = {{"main", "episode"}, {"quest", "quest"}, {"puzzle", "puzzle"}};
    const auto* game = event.data.as<Game>();
    const auto kind = game ? kinds.find(game->getEpisodeType()) : kinds.end();
    // A null game also leaves kind at the end of the map, so game is used only when there is one.
    const std::string id = kind == kinds.end() ? "" : game->getEpisode()->get("openGraphId");
    if (!id.empty())
        postOpenGraphComplete(id, kind->second);
    return false;
}
