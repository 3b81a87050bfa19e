/*
 * Resolves a path named in a data file and refuses, with a warning, one that leaves the data
 * folder.
 */
#include "core/DataPath.h"

#include "core/Log.h"
#include "core/Paths.h"

std::string resolveDataPath(const std::string& baseFile, const std::string& path)
{
    const std::string resolved = resolveRelativePath(baseFile, path);
    const std::string root = joinPath(getDataPath(""), "/");
    // Relative results pass too, unless they begin with "..".
    if (resolved.starts_with(root) || !(resolved.starts_with('/') || resolved.starts_with("..")))
        return resolved;

    ofLog(OF_WARNING, "%s: \"%s\" lies outside the data folder", baseFile, path);
    return "";
}
