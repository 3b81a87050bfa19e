#pragma once

#include <cstddef>
#include <minizip/unzip.h>
#include <minizip/zip.h>
#include <string>

// The bytes of an archive, as the zip library reads and writes a file.
struct MemoryFile
{
    std::string bytes;
    std::size_t position = 0;
};

// A zip archive that never touches the disk.
class MemoryZipArchive
{
public:
    static constexpr std::size_t largestEntry = 16 << 20;

    MemoryZipArchive();                                     // to write
    explicit MemoryZipArchive(const std::string& bytes);    // to read
    MemoryZipArchive(const MemoryZipArchive&) = delete;
    ~MemoryZipArchive();

    bool addFile(const std::string& name, const std::string& data);
    std::string finish();    // the whole archive; "" when it couldn't be made

    bool readNextFile(std::string& name, std::string& data);    // false at the end, and where it is damaged
    bool isDamaged() const { return damaged; }

private:
    void close();

    MemoryFile file;
    zipFile writer = nullptr;
    unzFile reader = nullptr;
    bool damaged = false;
};
