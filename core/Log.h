#pragma once

#include "core/Strings.h"

#include <string>

enum LogLevel
{
    OF_VERBOSE = 0,
    OF_NOTICE,
    OF_WARNING,
    OF_ERROR,
    OF_FATAL_ERROR
};

// Lines on standard error, from any thread.
void setLogLevel(int level);    // the lowest that is written, OF_NOTICE at first
bool isLogged(int level);
void writeLog(int level, const std::string& message);
template <class... Values> void ofLog(int level, const char* format, const Values&... values)
{
    writeLog(level, formatString(format, values...));
}
