#pragma once

#include <string>

// With exactly one "/" between them. An empty side gives the other.
std::string joinPath(const std::string& folder, const std::string& name);

// A path as a data file names it: "/x.png" lies in the data folder, "x.png" beside the file, "../x.png" above it.
std::string resolveRelativePath(const std::string& baseFile, const std::string& path);
// The same as joinPath, but "" when the ".." in a name would lead out of the folder: names may come from outside.
std::string joinPathInside(const std::string& folder, const std::string& name);

// Whether a name is that of a file and leads to no other folder.
bool isFileName(const std::string& name);

// Full paths, for any thread. "{loc}" becomes the current language's code.
std::string getDataPath(const std::string& path);
std::string getAspectPath(const std::string& path);    // of the files for this window shape
std::string getImagePath(const std::string& path, int resolutionIndex = 0);
std::string getSavePath(const std::string& path);    // of the active player
std::string getSaveFolder();                         // without a trailing "/"
