#pragma once

#include "core/Factory.h"

#include <memory>
#include <string>

class Game;

// Brings a game to the current version of its episode, or one step nearer. A package may have converters of its own,
// registered as "episode_converter_PACKAGE_VERSION" or "episode_converter_PACKAGE".
class EpisodeConverter : public im::FactoryObject
{
public:
    virtual void convert(Game& game);    // gives the start elements that are new
};

std::unique_ptr<EpisodeConverter> findEpisodeConverter(int version, const std::string& package);
