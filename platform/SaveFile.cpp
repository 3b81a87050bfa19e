#include "platform/SaveFile.h"

#include "platform/File.h"

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace
{
constexpr std::size_t headerSize = 28;
constexpr std::size_t vectorOffset = 12;
constexpr int readAttempts = 5;

std::string littleEndian(uint32_t value)
{
    std::string bytes;
    for (int shift = 0; shift < 32; shift += 8)
        bytes += static_cast<char>(value >> shift);
    return bytes;
}

// True once all of it is on the disk and no power failure can take it away.
bool writeNewFile(const std::string& path, const std::string& bytes)
{
    std::error_code ignored;
    fs::remove_all(path, ignored);    // whatever lies there under our name, a link to another file, say
    File file(path, O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW, 0600);
    if (!file)
        return false;

    std::size_t written = 0;
    while (written < bytes.size())
    {
        const ssize_t count = write(file.get(), bytes.data() + written, bytes.size() - written);
        if (count < 0 && errno != EINTR)
            break;
        written += static_cast<std::size_t>(std::max<ssize_t>(count, 0));
    }
    const bool isFlushed = written == bytes.size() && fdatasync(file.get()) == 0;
    return file.close() && isFlushed;
}

// The old copy lives until the new one is whole.
bool keepCopy(const std::string& path, const std::string& copy)
{
    const std::string fresh = copy + ".tmp";
    std::error_code error;
    fs::remove(fresh, error);
    const bool isCopied = linkOrCopy(path, fresh) && std::rename(fresh.c_str(), copy.c_str()) == 0;
    fs::remove(fresh, error);
    return isCopied;
}
}

std::size_t getLargestSize(const std::string& path)
{
    const fs::path file(path);
    const fs::path ending = file.extension() == ".previous" ? file.stem().extension() : file.extension();
    return ending == ".xml" || ending == ".json" || ending == ".txt" ? largestTextSave : 16 << 20;
}

bool readWholeFile(const std::string& path, std::string& bytes)
{
    bytes.clear();
    std::error_code error;
    std::ifstream file(path, std::ios::binary);
    if (!file || fs::is_directory(path, error))
        return false;

    file.seekg(0, std::ios::end);
    bytes.resize(std::max<std::streamoff>(0, file.tellg()));
    file.seekg(0);
    file.read(bytes.data(), bytes.size());
    bytes.resize(file.gcount());
    return !file.bad();
}

bool linkOrCopy(const std::string& path, const std::string& copy)
{
    std::error_code error;
    fs::create_hard_link(path, copy, error);
    std::string bytes;
    return !error || (fs::is_regular_file(fs::symlink_status(path, error)) && readWholeFile(path, bytes) &&
                      writeNewFile(copy, bytes));
}

// A link to a disk that isn't there now, say.
static bool isFolderAway(const std::string& path)
{
    const fs::path folder = fs::path(path).parent_path();
    std::error_code error;
    return fs::is_symlink(folder, error) && !fs::exists(folder, error);
}

// Of a file that the machine can't open or read just now, too many others being open, say.
static SaveState tryToRead(const std::string& path, std::string& bytes)
{
    const File file(path, O_RDONLY | O_NONBLOCK | O_NOFOLLOW);    // a pipe would wait for a writer
    if (!file && errno == ELOOP)
        return SaveState::Damaged;    // a link
    if (!file)
    {
        const bool isMissing = (errno == ENOENT || errno == ENOTDIR) && !isFolderAway(path);
        return isMissing ? SaveState::Missing : SaveState::Unreadable;
    }
    struct stat facts = {};
    if (fstat(file.get(), &facts) != 0)
        return SaveState::Unreadable;
    if (!S_ISREG(facts.st_mode) || facts.st_size > static_cast<off_t>(getLargestSize(path)))
        return SaveState::Damaged;

    bytes.resize(static_cast<std::size_t>(facts.st_size));
    std::size_t length = 0;
    while (length < bytes.size())
    {
        const ssize_t count = read(file.get(), bytes.data() + length, bytes.size() - length);
        if (count < 0 && errno != EINTR)
            return SaveState::Unreadable;
        if (count == 0)
            break;
        length += static_cast<std::size_t>(std::max<ssize_t>(count, 0));
    }
    bytes.resize(length);
    return SaveState::Sound;
}

SaveState readSaveText(const std::string& path, const AesKey& key, std::string& text)
{
    text.clear();
    std::string bytes;
    SaveState state = tryToRead(path, bytes);
    for (int attempt = 1; state == SaveState::Unreadable && attempt < readAttempts; ++attempt)
    {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        state = tryToRead(path, bytes);
    }
    if (state != SaveState::Sound)
        return state;

    std::error_code error;
    const bool hasLostItsBytes = bytes.empty() && fs::exists(previousCopyOf(path), error);
    if (!hasLostItsBytes && unframeSaveText(bytes, key, text))
        return SaveState::Sound;
    text.clear();
    return SaveState::Damaged;
}

bool writeFileAtomically(const std::string& path, const std::string& bytes)
{
    const fs::path folder = fs::path(path).parent_path();
    std::string former;
    if (tryToRead(path, former) == SaveState::Sound && former == bytes)
        return syncFolder(folder);    // a game is saved whenever it is opened, mostly as it was

    const std::string fresh = path + ".tmp";
    if (!writeNewFile(fresh, bytes))
    {
        std::remove(fresh.c_str());    // a full disk has no room for half a file
        return false;
    }

    std::error_code error;
    if (fs::is_directory(fs::symlink_status(path, error)))
        setFileAside(path, false);
    if (bytes.empty())
        std::remove(previousCopyOf(path).c_str());    // or it would be taken for a file that lost its bytes
    else
        keepCopy(path, previousCopyOf(path));
    return std::rename(fresh.c_str(), path.c_str()) == 0 && syncFolder(folder);
}

std::string previousCopyOf(const std::string& path)
{
    return path + ".previous";
}

void setFileAside(const std::string& path, bool usePrevious)
{
    std::error_code error;
    std::string damaged = path + ".damaged";
    if (fs::is_regular_file(fs::symlink_status(path, error)))
    {
        if (usePrevious)
            keepCopy(path, damaged);    // so that at no moment there is no save
        else
            fs::rename(path, damaged, error);
    }
    else
    {
        for (int number = 2; fs::exists(fs::symlink_status(damaged, error)); ++number)
            damaged = path + ".damaged" + std::to_string(number);
        fs::rename(path, damaged, error);    // somebody's folder or link
    }

    if (usePrevious)
        fs::rename(previousCopyOf(path), path, error);
    syncFolder(fs::path(path).parent_path());
}

std::string frameSaveText(const std::string& text, const AesKey& key)
{
    if (text.empty())
        return "";

    const AesKey vector{};
    return std::string("AES\0", 4) + littleEndian(10000) + littleEndian(headerSize) +
           std::string(vector.begin(), vector.end()) + aesEncrypt(text, key, vector);
}

bool unframeSaveText(const std::string& bytes, const AesKey& key, std::string& text)
{
    text.clear();
    if (bytes.size() < headerSize || !bytes.starts_with("AES"))
    {
        // No text is like this: a header cut off, or a disk that never got the bytes it had promised to write.
        const std::string start("AES\0", 4);
        if (bytes.starts_with('\0') || bytes.starts_with(start) || (!bytes.empty() && start.starts_with(bytes)))
            return false;
        text = bytes;
        return true;
    }

    AesKey vector;
    std::memcpy(vector.data(), bytes.data() + vectorOffset, vector.size());
    return aesDecrypt(bytes.substr(headerSize), key, vector, text);
}
