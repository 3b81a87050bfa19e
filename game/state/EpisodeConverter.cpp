/*
 * Brings a game to its episode's version by giving it the start elements that it lacks, and finds
 * the converter: one for package and version goes before one for the package, and the plain one
 * comes last.
 */
#include "game/state/EpisodeConverter.h"

#include "game/state/Game.h"

void EpisodeConverter::convert(Game& game)
{
    for (const std::string& name : game.getEpisode()->startElements)
    {
        Game::ElementInfo* element = game.getElement(name);
        if (element && !element->initial)
        {
            // Marked first, as opening tells listeners of the element.
            element->initial = true;
            game.openElement(name);
        }
    }
    game.episodeVersion = game.getEpisode()->version;
}

std::unique_ptr<EpisodeConverter> findEpisodeConverter(int version, const std::string& package)
{
    const std::string name = "episode_converter_" + package;
    if (auto converter = createObject<EpisodeConverter>(name + "_" + std::to_string(version)))
        return converter;
    if (auto converter = createObject<EpisodeConverter>(name))
        return converter;
    return std::make_unique<EpisodeConverter>();
}
