#include "core/Log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>

namespace
{
std::atomic<int> lowestLevel = OF_NOTICE;

// A message about a file begins with its path. In the data folder that is a link to the one that people edit.
std::string followLink(const std::string& message)
{
    const size_t end = message.find(':');
    if (!message.starts_with('/') || end == std::string::npos)
        return message;
    std::error_code error;
    const std::filesystem::path file = std::filesystem::canonical(message.substr(0, end), error);
    return error ? message : file.string() + message.substr(end);
}

// They may come from a damaged file or a server, and a terminal would obey them.
bool isTerminalCommand(char c)
{
    return (static_cast<unsigned char>(c) < ' ' && c != '\t') || c == 127;
}

const char* const levelNames[] = {"verbose", "notice", "warning", "error", "fatal error"};
}

void setLogLevel(int level)
{
    lowestLevel = level;
}

bool isLogged(int level)
{
    return level >= lowestLevel;
}

void writeLog(int level, const std::string& message)
{
    if (!isLogged(level))
        return;

    std::string line = levelNames[std::clamp<int>(level, OF_VERBOSE, OF_FATAL_ERROR)];
    line += ": " + followLink(message);
    std::replace_if(line.begin(), line.end(), isTerminalCommand, ' ');
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);    // at once, so that lines of several threads do not mix
}
