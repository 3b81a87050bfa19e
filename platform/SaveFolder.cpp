/*
 * Replaces files in a player's folder as a whole: a copy made of links is built beside it, changed
 * there and then swapped in. finish() runs before and after the work and judges only by what lies
 * on the disk, so it can also tidy up after a game that ended midway, which finishReplacing does
 * for all folders of a parent. Folders are made and moved here too, and their parents synced so
 * that this outlasts a loss of power.
 */
#include "platform/SaveFolder.h"

#include "platform/File.h"
#include "platform/SaveFile.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
const std::string freshEnding = ".new", formerEnding = ".former";

// Hidden beside the folder, so that nobody takes it for a player's.
fs::path nameBeside(const fs::path& folder, const std::string& ending)
{
    // The folder must come without a slash at its end, or its last name would be empty and the
    // result would lie inside it.
    return folder.parent_path() / ("." + folder.filename().string() + ending);
}

// Links are enough, since writeFileAtomically puts a new file under the name instead of changing
// the old one, which the former folder still holds.
bool linkFolder(const fs::path& folder, const fs::path& copy)
{
    if (!makePrivateFolder(copy))
        return false;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
    {
        const fs::path place = copy / entry->path().filename();
        const bool isFolder = entry->symlink_status(error).type() == fs::file_type::directory;
        if (isFolder ? !linkFolder(entry->path(), place) : !linkOrCopy(entry->path(), place))
            return false;
    }
    return !error && syncFolder(copy);
}

bool exchange(const fs::path& folder, const fs::path& fresh)
{
    if (renameat2(AT_FDCWD, folder.c_str(), AT_FDCWD, fresh.c_str(), RENAME_EXCHANGE) == 0)
        return true;

    // Not every disk can, and there the former folder comes back if the game ends between the two steps.
    const fs::path former = nameBeside(folder, formerEnding);
    if (std::rename(folder.c_str(), former.c_str()) != 0)
        return false;
    if (std::rename(fresh.c_str(), folder.c_str()) == 0)
        return true;
    std::rename(former.c_str(), folder.c_str());
    return false;
}

void finish(const fs::path& folder)
{
    std::error_code ignored;
    // Missing means that the two steps of exchange were cut apart. The former folder wins, even if
    // the fresh one is complete.
    if (!fs::exists(folder, ignored))
        std::rename(nameBeside(folder, formerEnding).c_str(), folder.c_str());
    if (!fs::exists(folder, ignored) || !syncFolder(folder.parent_path()))
        return;    // else the power may still bring the former files back
    for (const std::string& ending : {freshEnding, formerEnding})
        fs::remove_all(nameBeside(folder, ending), ignored);
}

// Where a player's folder really lies, though it may be missing there just now.
fs::path followLinks(fs::path place)
{
    std::error_code ignored;
    for (int links = 0; links < 40 && fs::is_symlink(place, ignored); ++links)    // some lead in a circle
        place = (place.parent_path() / fs::read_symlink(place, ignored) / "").parent_path();
    return place;
}
}

bool makePrivateFolder(const std::string& path)
{
    const fs::path folder(path);
    const fs::path parent = folder.parent_path();
    bool isMade = mkdir(path.c_str(), 0700) == 0;
    if (!isMade && errno == ENOENT && parent != folder && !parent.empty() && makePrivateFolder(parent.string()))
        isMade = mkdir(path.c_str(), 0700) == 0;    // still not where a home is away, on a server that is down, say
    if (isMade)
        return syncFolder(parent);

    struct stat facts = {};
    return stat(path.c_str(), &facts) == 0 && S_ISDIR(facts.st_mode) && (facts.st_uid == geteuid() || geteuid() == 0);
}

bool moveFolder(const std::string& path, const std::string& newPath)
{
    // errno is read before the sync can change it. ENOENT also comes when the new parent is
    // missing, but then that parent can't be synced and the move counts as failed.
    const bool isMoved = std::rename(path.c_str(), newPath.c_str()) == 0, isMissing = !isMoved && errno == ENOENT;
    const bool isSynced = syncFolder(fs::path(newPath).parent_path());
    return isMoved || (isMissing && isSynced);
}

bool replaceFiles(const std::string& path, const std::map<std::string, std::string>& files)
{
    std::error_code error;
    // The real place, so that both folders lie on one disk, as a rename needs, and a link to it
    // stays.
    const fs::path folder = fs::canonical(path, error), fresh = nameBeside(folder, freshEnding);
    if (error)
        return false;
    finish(folder);
    // A fresh folder that couldn't be cleared away stops the work, as makePrivateFolder would
    // accept it and mix its leftovers in.
    const bool isReplaced = !fs::exists(fresh, error) && linkFolder(folder, fresh) &&
                            std::ranges::all_of(files, [&](const auto& file)
                                                { return writeFileAtomically(fresh / file.first, file.second); }) &&
                            exchange(folder, fresh);
    finish(folder);
    return isReplaced;
}

void finishReplacing(const std::string& parent)
{
    std::error_code error;
    for (fs::directory_iterator entry(parent, error), end; !error && entry != end; entry.increment(error))
    {
        const fs::path place = entry->path();
        std::error_code ignored;
        const bool isLink = fs::is_symlink(place, ignored);
        // A link to nothing counts as well: so it looks when the game ended between the two steps.
        if (isLink && !fs::is_regular_file(place, ignored))    // the player's folder lies elsewhere
            finish(followLinks(place));

        // .Ann.former has 11 letters; without the dot and the 7 of the ending, 3 are left: Ann.
        const std::string name = place.filename().string();
        for (const std::string& ending : {freshEnding, formerEnding})
            if (name.starts_with('.') && name.ends_with(ending))
                finish(fs::path(parent) / name.substr(1, name.size() - 1 - ending.size()));
    }
}
