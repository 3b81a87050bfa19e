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
const char* const pendingSaves = "save_unpacking.zip";    // as long as only some of them may be in their place
constexpr std::size_t largestSaves = 16 << 20;            // a small archive can hold very much of the same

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

// What was there before comes back when the disk takes only some of them.
bool writeAll(const Files& files)
{
    Device& device = *Device::instance();
    Files former;
    for (const auto& [name, data] : files)
    {
        const std::string path = getSavePath(name);
        std::string before;
        const bool wasThere = device.fileExists(path) && device.readSaveFile(path, before);
        if (device.writeSaveFile(path, data))
        {
            if (wasThere)
                former[path] = before;
            continue;
        }
        for (const auto& [writtenName, writtenData] : files)
        {
            const std::string written = getSavePath(writtenName);
            if (written == path)
                break;
            if (former.contains(written))
                SaveQueue::instance().write(written, [text = former[written]] { return text; });
            else
                device.deleteFile(written);
        }
        SaveQueue::instance().finish();
        return false;
    }
    return true;
}

void endUnpacking()
{
    Device::instance()->deleteFile(getSavePath(pendingSaves));
    SaveQueue::instance().finish();    // a full disk may have room again for what it has refused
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
    const std::optional<Files> files = readArchive(archive);
    if (!files || !SaveQueue::instance().finish())    // what still waits to be written would replace them later
        return false;
    const bool isWritten = Device::instance()->writeSaveFile(getSavePath(pendingSaves), archive) && writeAll(*files);
    endUnpacking();
    return isWritten;
}

bool finishUnpacking()
{
    const std::string pending = getSavePath(pendingSaves);
    std::string archive;
    if (!Device::instance()->fileExists(pending) || !Device::instance()->readSaveFile(pending, archive))
        return false;
    const std::optional<Files> files = readArchive(archive);
    for (const auto& [name, data] : files.value_or(Files()))
        SaveQueue::instance().write(getSavePath(name), [text = data] { return text; });    // also on a full disk
    SaveQueue::instance().finish();
    endUnpacking();
    return files.has_value();
}
