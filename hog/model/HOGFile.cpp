/*
 * Blanks a file name from game data that leads out of the data folder, with a warning.
 */
#include "hog/model/HOGFile.h"

#include "core/Log.h"
#include "core/Paths.h"

std::string keepInside(const std::string& file)
{
    if (file.empty() || !joinPathInside("/", file).empty())
        return file;
    ofLog(OF_WARNING, "the data of a picture to search names \"%s\", which lies outside the data folder", file);
    return "";
}
