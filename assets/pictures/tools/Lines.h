#pragma once

#include <functional>
#include <span>
#include <string>

// A line "name = text" of the files that say what to draw.
struct Line
{
    std::string name;
    std::string text;    // "" without a "="
};

// Hands each line of the files to `draw`, but those that are empty or begin with "#". Throws std::runtime_error at the
// end when any was at fault or had the name of another, so that one run names all mistakes.
void forEachLine(std::span<char* const> files, const std::function<void(const Line&)>& draw);

std::string trim(const std::string& text);
std::string toFileName(std::string name);    // "Hot spring" is drawn to "hot_spring.png"
