#include "platform/SaveFile.h"

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
constexpr std::size_t headerSize = 28;
constexpr std::size_t vectorOffset = 12;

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
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0)
        return false;

    std::size_t written = 0;
    while (written < bytes.size())
    {
        const ssize_t count = write(file, bytes.data() + written, bytes.size() - written);
        if (count < 0 && errno != EINTR)
            break;
        written += static_cast<std::size_t>(std::max<ssize_t>(count, 0));
    }
    const bool isFlushed = written == bytes.size() && fdatasync(file) == 0;
    return close(file) == 0 && isFlushed;
}

// The old copy lives until the new one is whole.
bool keepCopy(const std::string& path, const std::string& copy)
{
    const std::string fresh = copy + ".tmp";
    std::error_code error;
    fs::remove(fresh, error);
    fs::create_hard_link(path, fresh, error);
    if (error)
        fs::copy_file(path, fresh, error);    // not every disk knows links
    if (!error)
        fs::rename(fresh, copy, error);

    std::error_code ignored;
    fs::remove(fresh, ignored);
    return !error;
}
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

bool writeFileAtomically(const std::string& path, const std::string& bytes)
{
    std::string former;
    if (readWholeFile(path, former) && former == bytes)
        return true;    // a game is saved whenever it is opened, mostly as it was

    const std::string fresh = path + ".tmp";
    if (!writeNewFile(fresh, bytes))
    {
        std::remove(fresh.c_str());    // a full disk has no room for half a file
        return false;
    }

    if (bytes.empty())
        std::remove(previousCopyOf(path).c_str());    // or it would be taken for a file that lost its bytes
    else
        keepCopy(path, previousCopyOf(path));
    return std::rename(fresh.c_str(), path.c_str()) == 0;
}

std::string previousCopyOf(const std::string& path)
{
    return path + ".previous";
}

void setFileAside(const std::string& path, bool usePrevious)
{
    const std::string damaged = path + ".damaged";
    std::error_code error;
    if (!usePrevious)
        fs::rename(path, damaged, error);
    else if (keepCopy(path, damaged))
        fs::rename(previousCopyOf(path), path, error);    // at no moment is there no save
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
        // No text begins like this: a header cut off, or a disk that never got the bytes it had promised to write.
        if (bytes.starts_with('\0') || bytes.starts_with(std::string("AES\0", 4)))
            return false;
        text = bytes;
        return true;
    }

    AesKey vector;
    std::memcpy(vector.data(), bytes.data() + vectorOffset, vector.size());
    return aesDecrypt(bytes.substr(headerSize), key, vector, text);
}
