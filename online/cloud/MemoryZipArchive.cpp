/*
 * Reads and writes zip archives held wholly in memory, with callbacks that let the zip library
 * treat a string as its file. The constructor decides whether an object writes or reads. A writer
 * takes files through addFile, and its bytes become an archive only when finish closes it. A
 * reader stands on the entry that the next readNextFile returns, and closes itself at the end or
 * on damage.
 */
#include "online/cloud/MemoryZipArchive.h"

#include "core/Clock.h"

#include <algorithm>
#include <cstring>
#include <ctime>

namespace
{
// For the zip library, `opaque` being the MemoryFile. A place outside the file is refused: archives come from outside.

MemoryFile& fileOf(void* opaque)
{
    return *static_cast<MemoryFile*>(opaque);
}

void* memoryFileOpen(void* opaque, const void*, int)
{
    return opaque;
}

uLong memoryFileRead(void* opaque, void*, void* buffer, uLong size)
{
    MemoryFile& file = fileOf(opaque);
    // The position never passes the end, since seeking refuses that, so the difference can't wrap;
    // at the end 0 bytes are read.
    const std::size_t length = std::min<std::size_t>(size, file.bytes.size() - file.position);
    std::memcpy(buffer, file.bytes.data() + file.position, length);
    file.position += length;
    return length;
}

uLong memoryFileWrite(void* opaque, void*, const void* buffer, uLong size)
{
    MemoryFile& file = fileOf(opaque);
    // Overwrites what lies ahead and appends the rest: with 10 bytes, position 8 and 4 to write, 2
    // are replaced and the file grows to 12.
    const std::size_t replaced = std::min<std::size_t>(size, file.bytes.size() - file.position);
    file.bytes.replace(file.position, replaced, static_cast<const char*>(buffer), size);
    file.position += size;
    return size;
}

ZPOS64_T memoryFileTell(void* opaque, void*)
{
    return fileOf(opaque).position;
}

long memoryFileSeek(void* opaque, void*, ZPOS64_T offset, int origin)
{
    MemoryFile& file = fileOf(opaque);
    const std::size_t start = origin == ZLIB_FILEFUNC_SEEK_END   ? file.bytes.size()
                              : origin == ZLIB_FILEFUNC_SEEK_CUR ? file.position
                                                                 : 0;
    // From the end of 100 bytes, an offset of -4 gives 96, while -101 wraps to a huge place that
    // the check below refuses.
    const std::size_t place = start + static_cast<std::size_t>(offset);    // an offset back wraps round
    if (place > file.bytes.size())
        return -1;
    file.position = place;
    return 0;
}

int succeed(void*, void*)
{
    return 0;
}

zlib_filefunc64_def functionsFor(MemoryFile& file)
{
    return {memoryFileOpen, memoryFileRead, memoryFileWrite, memoryFileTell, memoryFileSeek, succeed, succeed, &file};
}

zip_fileinfo describeNow()
{
    const std::time_t now = currentTime();
    std::tm local{};
    localtime_r(&now, &local);

    zip_fileinfo info{};
    info.tmz_date.tm_sec = local.tm_sec;
    info.tmz_date.tm_min = local.tm_min;
    info.tmz_date.tm_hour = local.tm_hour;
    info.tmz_date.tm_mday = local.tm_mday;
    info.tmz_date.tm_mon = local.tm_mon;
    info.tmz_date.tm_year = local.tm_year + 1900;
    return info;
}
}

MemoryZipArchive::MemoryZipArchive()
{
    zlib_filefunc64_def functions = functionsFor(file);
    writer = zipOpen2_64("", APPEND_STATUS_CREATE, nullptr, &functions);
}

MemoryZipArchive::MemoryZipArchive(const std::string& bytes) : file{bytes}
{
    zlib_filefunc64_def functions = functionsFor(file);
    reader = unzOpen2_64("", &functions);
    unz_global_info64 info{};
    // An archive without entries isn't damaged: it is closed at once, and readNextFile answers
    // false.
    damaged = !reader || unzGetGlobalInfo64(reader, &info) != UNZ_OK ||
              (info.number_entry > 0 && unzGoToFirstFile(reader) != UNZ_OK);
    if (damaged || info.number_entry == 0)
        close();
}

MemoryZipArchive::~MemoryZipArchive()
{
    close();
}

void MemoryZipArchive::close()
{
    if (reader)
        unzClose(reader);
    if (writer)
        zipClose(writer, nullptr);
    reader = nullptr;
    writer = nullptr;
}

bool MemoryZipArchive::addFile(const std::string& name, const std::string& data)
{
    if (!writer)
        return false;
    const zip_fileinfo info = describeNow();
    return zipOpenNewFileInZip64(writer, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                                 Z_DEFAULT_COMPRESSION, 1) == ZIP_OK &&
           zipWriteInFileInZip(writer, data.data(), static_cast<unsigned>(data.size())) == ZIP_OK &&
           zipCloseFileInZip(writer) == ZIP_OK;
}

std::string MemoryZipArchive::finish()
{
    if (!writer)
        return "";
    // Closing writes the directory at the end, without which the archive can't be read. Clearing
    // writer then keeps the destructor from closing it again.
    const bool isWhole = zipClose(writer, nullptr) == ZIP_OK;
    writer = nullptr;
    return isWhole ? std::move(file.bytes) : "";
}

// Reads the current entry, then steps to the next, so a failed step makes this call false too,
// although name and data are filled. Two good entries give true, true, false.
bool MemoryZipArchive::readNextFile(std::string& name, std::string& data)
{
    if (!reader)
        return false;

    unz_file_info64 info{};
    // The library adds no zero to a name that fills its buffer, so the last byte is held back from
    // it; longer names are cut at 255 bytes.
    char entryName[256] = {};
    // The stated size is checked before data grows to it.
    damaged =
        unzGetCurrentFileInfo64(reader, &info, entryName, sizeof entryName - 1, nullptr, 0, nullptr, 0) != UNZ_OK ||
        info.uncompressed_size > largestEntry || unzOpenCurrentFile(reader) != UNZ_OK;
    if (!damaged)
    {
        name = entryName;
        data.resize(info.uncompressed_size);
        const int length = unzReadCurrentFile(reader, data.data(), static_cast<unsigned>(data.size()));
        damaged = length != static_cast<int>(data.size()) || unzCloseCurrentFile(reader) != UNZ_OK;    // or a wrong sum
    }

    const int next = damaged ? UNZ_ERRNO : unzGoToNextFile(reader);
    damaged = damaged || (next != UNZ_OK && next != UNZ_END_OF_LIST_OF_FILE);
    if (next != UNZ_OK)
        close();
    return !damaged;
}
