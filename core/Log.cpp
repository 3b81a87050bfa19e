#include "core/Log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>

namespace
{
std::atomic<int> lowestLevel = OF_NOTICE;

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
    line += ": " + message;
    std::replace(line.begin(), line.end(), '\n', ' ');
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);    // at once, so that lines of several threads do not mix
}
