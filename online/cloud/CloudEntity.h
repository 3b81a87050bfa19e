#pragma once

#include "online/cloud/CloudProgress.h"

#include <optional>
#include <string>
#include <vector>

// A player's save as the cloud's table keeps it: an Atom entry, with the archive as base64 text in pieces.

struct CloudEntity
{
    std::string table, rowKey, partitionKey;
    std::string getName() const;    // "/Table(PartitionKey='1',RowKey='1001')"
    std::string getPath() const;    // the same, with the signature that opens the table
};

struct CloudSave
{
    CloudProgress progress;    // a number that isn't there is -1
    std::string archive;       // "" when there is none
};

bool isFacebookLoggedIn();
bool hasFacebookUserId();
std::optional<CloudEntity> findPlayerEntity();    // by the player's Facebook login
CloudEntity getDebugEntity();                     // by this machine
std::string getCloudAddress();                    // of the whole cloud

constexpr std::size_t largestCloudEntry = 4 << 20;    // what is larger couldn't come back

std::string makePlayerEntry(const CloudEntity& entity, const std::string& archive, const CloudProgress& progress);
std::string makeDebugEntry(const CloudEntity& entity, const std::string& archive);
std::optional<CloudSave> readCloudEntry(const std::string& text);    // none for a text that is no whole entry
