#pragma once

#include <map>
#include <string>

// Folders that only their owner may enter. False when there is none, or when it belongs to somebody else.
bool makePrivateFolder(const std::string& path);
bool moveFolder(const std::string& path, const std::string& newPath);    // also one that isn't there yet

// Puts files into a folder, the bytes by name. Whatever ends the game or the power meanwhile and whatever the disk
// refuses, all of them are there or none.
bool replaceFiles(const std::string& folder, const std::map<std::string, std::string>& files);
void finishReplacing(const std::string& parent);    // for the folders in it, when the game was ended meanwhile
