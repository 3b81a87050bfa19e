/*
 * Unpacks each input as a zip archive and requires that no entry exceeds the largest size.
 */
#include "fuzz/Fuzz.h"
#include "online/cloud/MemoryZipArchive.h"

void readText(const std::string& text)
{
    MemoryZipArchive archive(text);
    for (std::string name, data; archive.readNextFile(name, data);)
        require(data.size() <= MemoryZipArchive::largestEntry);
}
