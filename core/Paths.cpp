/*
 * Joins, resolves and checks paths purely as text, without asking the disk whether anything
 * exists.
 */
#include "core/Paths.h"

#include <algorithm>
#include <filesystem>
#include <string_view>
#include <vector>

std::string joinPath(const std::string& folder, const std::string& name)
{
    if (folder.empty())
        return name;
    if (name.empty())
        return folder;

    const size_t folderEnd = folder.find_last_not_of('/') + 1;    // 0 for "/"
    const size_t nameStart = name.find_first_not_of('/');
    return folder.substr(0, folderEnd) + '/' + (nameStart == name.npos ? "" : name.substr(nameStart));
}

std::string resolveRelativePath(const std::string& baseFile, const std::string& path)
{
    std::string joined;
    if (path.starts_with('/'))
        joined = path.substr(1);
    else if (const size_t slash = baseFile.rfind('/'); slash != baseFile.npos)
        joined = joinPath(baseFile.substr(0, slash + 1), path);
    else
        joined = path;

    // The views point into joined, which must stay unchanged until the result is built.
    std::vector<std::string_view> folders;
    const std::string_view rest = joined;
    // The "<=" lets a trailing "/" give one last empty name, so the result keeps it.
    for (size_t start = 0; start <= rest.size();)
    {
        const size_t end = std::min(rest.find('/', start), rest.size());
        const std::string_view name = rest.substr(start, end - start);
        // Each ".." removes the folder before it: "../x.png" named in "levels/one.xml" gives
        // "x.png". With no folder left to remove it stays, so the result can begin with "..".
        if (name == ".." && !folders.empty() && !folders.back().empty() && folders.back() != "..")
            folders.pop_back();
        else
            folders.push_back(name);
        start = end + 1;
    }

    std::string result;
    for (const std::string_view& name : folders)
    {
        if (&name != &folders.front())
            result += '/';
        result += name;
    }
    return result;
}

std::string joinPathInside(const std::string& folder, const std::string& name)
{
    // The leading "/" is dropped, as joinPath() does. "a/../../b" becomes "../b" and is refused,
    // while "a/../b" stays inside and is joined as it was written.
    const std::string place = std::filesystem::path(name).relative_path().lexically_normal().string();
    return place == ".." || place.starts_with("../") ? "" : joinPath(folder, name);
}

bool isFileName(const std::string& name)
{
    // The rule about the leading dot excludes "." and ".." along with hidden files.
    return !name.empty() && name.find_first_of("/\\:") == name.npos && !name.starts_with('.');
}
