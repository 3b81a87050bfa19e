#include "Lines.h"

#include <algorithm>
#include <cctype>
#include <fstream>
#include <iostream>
#include <map>
#include <stdexcept>

void forEachLine(std::span<char* const> files, const std::function<void(const Line&)>& draw)
{
    std::map<std::string, std::string> places;
    int mistakes = 0;
    for (const std::string file : files)
    {
        std::ifstream stream(file);
        int number = 0;
        for (std::string text; std::getline(stream, text);)
        {
            ++number;
            text = trim(text);
            if (text.empty() || text.front() == '#')
                continue;

            const size_t equals = text.find('=');
            const Line line = {trim(text.substr(0, equals)),
                               equals == std::string::npos ? "" : trim(text.substr(equals + 1))};
            const std::string place = file + ":" + std::to_string(number);
            try
            {
                const auto [known, isNew] = places.emplace(line.name, place);
                if (!isNew)
                    throw std::runtime_error("stands already at " + known->second);
                draw(line);
            }
            catch (const std::exception& mistake)
            {
                std::cerr << place << ": " << line.name << ": " << mistake.what() << "\n";
                ++mistakes;
            }
        }
    }
    if (mistakes > 0)
        throw std::runtime_error(std::to_string(mistakes) + " mistakes in what is to be drawn");
}

std::string trim(const std::string& text)
{
    const size_t first = text.find_first_not_of(" \t\r");
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

std::string toFileName(std::string name)
{
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return c == ' ' ? '_' : std::tolower(c); });
    return name;
}
