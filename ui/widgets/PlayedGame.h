#pragma once

#include "core/Published.h"

#include <string>

// What is played, as pictures ask about it.
class PlayedGame
{
public:
    virtual ~PlayedGame() = default;
    virtual std::string getProperty(const std::string& name, const std::string& fallback) const = 0;

private:
    Published<PlayedGame> published{this};
};
