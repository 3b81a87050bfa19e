#include "online/cloud/SavePacker.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "online/cloud/MemoryZipArchive.h"

#include <algorithm>
#include <map>
#include <optional>

namespace
{
using Files = std::map<std::string, std::string>;
const char* const newSaves = "save_unpacking.zip";    // beside them, until the game has taken them over
constexpr std::size_t largestSaves = 16 << 20;        // a small archive can hold very much of the same

// Names in an archive come from outside, so only those count that the packer itself makes.
bool isSaveName(const std::string& name, bool includeText)
{
    const bool isPlain =
        std::ranges::none_of(name, [](char c) { return c == '/' || c == '\\' || static_cast<unsigned char>(c) < ' '; });
    return isPlain && name.size() >= 5 && !name.starts_with('.') &&
           (name.ends_with(".xml") || name.ends_with(".json") || (includeText && name.ends_with(".txt")));
}

// Whoever looks for a fault needs no logins.
std::string withoutSecrets(const std::string& settings)
{
    std::string text;
    for (const std::string& line : ofSplitString(settings, "\n"))
    {
        if (!isSecretSetting(line.substr(0, line.find(' '))))
            text += line + "\n";
    }
    return text;
}

// A disk may have lost its bytes before it was packed, and nobody's finds are to give way to that.
bool isEmptyMainGame(const std::string& name, const std::string& data)
{
    return data.empty() && name.starts_with("main_game");
}

std::optional<Files> readArchive(const std::string& bytes)
{
    MemoryZipArchive archive(bytes);
    Files files;
    std::size_t size = 0;
    std::string name, data;
    while (archive.readNextFile(name, data))
    {
        size += data.size();
        if (size > largestSaves || isEmptyMainGame(name, data))
            return std::nullopt;
        if (isSaveName(name, false))
            files[name] = data;
    }
    return archive.isDamaged() || files.empty() ? std::nullopt : std::optional(files);
}
}

std::string packSaveFiles(const std::vector<std::string>& names, bool includeText)
{
    MemoryZipArchive archive;
    for (const std::string& name : names)
    {
        std::string data;
        if (!isSaveName(name, includeText))
            continue;
        if (!SaveQueue::instance().read(getSavePath(name), data) || isEmptyMainGame(name, data))
            return "";
        if (!archive.addFile(name, name.ends_with(".txt") ? withoutSecrets(data) : data))
            return "";
    }
    return archive.finish();
}

bool areSavesWhole(const std::string& archive)
{
    return readArchive(archive).has_value();
}

bool unpackSaveFiles(const std::string& archive)
{
    std::optional<Files> files = readArchive(archive);
    if (!files)
        return false;
    (*files)[newSaves] = "";
    return SaveQueue::instance().replace(getSaveFolder(), *files);
}

bool finishUnpacking()
{
    const std::string path = getSavePath(newSaves);
    std::string archive;
    if (!Device::instance()->fileExists(path) || !Device::instance()->readSaveFile(path, archive))
        return false;
    // Earlier versions replaced the files one by one, and kept all of them here meanwhile.
    for (const auto& [name, data] : readArchive(archive).value_or(Files()))
        SaveQueue::instance().write(getSavePath(name), [text = data] { return text; });    // also on a full disk
    SaveQueue::instance().finish();
    SaveQueue::instance().deleteFile(path);
    return true;
}
