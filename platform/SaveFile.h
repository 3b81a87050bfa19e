#pragma once

#include "core/Crypto.h"
#include "core/Device.h"

#include <cstddef>
#include <string>

bool readWholeFile(const std::string& path, std::string& bytes);

// What is larger is no save. Junk takes sixty times its size in memory once it is read as XML, and who has found
// everything needs a tenth of this. Pictures and archives may be larger.
constexpr std::size_t largestTextSave = 3 << 19;
std::size_t getLargestSize(const std::string& path);

// The same file once more: a link, where the disk knows them. No save is ever changed in its place.
bool linkOrCopy(const std::string& path, const std::string& copy);

// Save files: a header of 28 bytes, then the text under AES-128-CBC. An empty text is an empty file. The header's last
// 16 bytes are the vector: zeros, but files with any other are read as well. A single changed bit makes noise of 16
// letters, which is no plain text.
std::string frameSaveText(const std::string& text, const AesKey& key);
bool unframeSaveText(const std::string& bytes, const AesKey& key, std::string& text);    // plain text stays as it is

SaveState readSaveText(const std::string& path, const AesKey& key, std::string& text);

// Whatever ends the game or the power meanwhile, the file is there as it was or as it is meant to be, and once this has
// returned true, as it is meant to be. The former one stays as path + ".previous", unless the new one is empty on
// purpose.
bool writeFileAtomically(const std::string& path, const std::string& bytes);

std::string previousCopyOf(const std::string& path);
// Keeps a file that can't be used as path + ".damaged", and puts its previous copy in its place when that is good.
void setFileAside(const std::string& path, bool usePrevious);
