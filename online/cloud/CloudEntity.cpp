/*
 * Turns a player's save into an Atom entry for the cloud's table and back, and works out the
 * address and keys under which it is stored. findPlayerEntity() or getDebugEntity() names the row,
 * and makePlayerEntry() or makeDebugEntry() writes its content. readCloudEntry() undoes the
 * player's form and checks it on the way. Writer and reader share pieceName() and the "d:" prefix,
 * so a change to either has to suit saves that are already stored.
 */
#include "online/cloud/CloudEntity.h"

#include "core/Config.h"
#include "core/Crypto.h"
#include "core/Device.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "online/social/SocialHandler.h"

#include <algorithm>
#include <cctype>

namespace
{
constexpr std::size_t pieceLength = 30'720;    // the table takes no longer texts
constexpr std::size_t mostPieces = 252;        // and no more of them in an entry

std::string cloudTablePrefix()
{
    const std::string game = Device::instance()->getGameID();
    return game == "QuorvanePlanet" ? "Quorvane" : game;    // they share their saves
}

// The game's server sends a new one before the one that came with the game runs out.
std::string getSignature(const std::string& table)
{
    // Each table has a signature of its own, and a renewed one in the settings wins over the
    // built-in one.
    const std::string key = "social_net_cloud_sas_" + table, renewed = config().getDecryptedString(key);
    return renewed.empty() ? getServiceSecret(key) : renewed;
}

std::string element(const std::string& name, const std::string& text)
{
    return "<d:" + name + ">" + text + "</d:" + name + ">";
}

std::string element(const std::string& name, int number)
{
    return element(name, std::to_string(number));
}

std::string pieceName(std::size_t number)
{
    // The first piece has no number: save, save1, save2 and so on.
    return number == 0 ? "save" : "save" + std::to_string(number);
}

std::string makeEntityKeyProperties(const CloudEntity& entity)
{
    return element("PartitionKey", entity.partitionKey) + element("RowKey", entity.rowKey) +
           "<d:Timestamp m:type=\"Edm.DateTime\">0001-01-01T00:00:00</d:Timestamp>" +
           element("version", Device::instance()->getVersion());
}

std::string makeSaveProperties(const std::string& archive)
{
    const std::string text = base64Encode(archive);
    std::string properties;
    // A text of 70,000 characters gives two pieces of 30,720 and one of 8,560. The strict
    // comparison avoids an empty piece after an exact multiple, and an empty archive writes no
    // piece at all.
    for (std::size_t number = 0; number * pieceLength < text.size(); ++number)
        properties += element(pieceName(number), text.substr(number * pieceLength, pieceLength));
    return properties;
}

std::string makeAtomEntry(const CloudEntity& entity, const std::string& properties)
{
    return "<?xml version=\"1.0\" encoding=\"utf-8\"?>"
           "<entry xmlns=\"http://www.w3.org/2005/Atom\""
           " xmlns:d=\"http://schemas.microsoft.com/ado/2007/08/dataservices\""
           " xmlns:m=\"http://schemas.microsoft.com/ado/2007/08/dataservices/metadata\">"
           " <title/> <author><name/></author> <updated>2013-05-08T10:52:33.7618995Z</updated>"
           " <id>" +
           getCloudAddress() + "/" + entity.getName() +
           "</id>"
           " <content type=\"application/xml\"><m:properties>" +
           properties + "</m:properties></content></entry>";
}

int readNumber(const TiXmlElement* properties, const std::string& name)
{
    bool isWhole = false;
    const std::string text = getXmlText(properties->FirstChildElement("d:" + name));
    const uint32_t number = stringToUInt(text, &isWhole);
    // A missing property reads as an empty text and gives -1, which keeps it apart from a real 0.
    return isWhole && !text.empty() ? static_cast<int>(number) : -1;
}
}

// The settings may name another account of the same service.
std::string getCloudAddress()
{
    std::string address = getService("cloud_address");
    const std::string account = config().getString("social_net_cloud_account");
    // Only letters and digits are taken, so the setting can change nothing but the first part of
    // the host name. An empty account passes this test too and is therefore checked separately
    // below.
    const bool isPlain = std::ranges::all_of(account, [](unsigned char c) { return std::isalnum(c); });
    const size_t start = address.find("://") + 3, end = address.find('.', start);
    // Replaces what stands between "://" and the first dot: with the account "new", the host
    // "old.rest" becomes "new.rest". Without a dot the address stays as it is.
    if (!account.empty() && isPlain && end != std::string::npos)
        address.replace(start, end - start, account);
    return address;
}

std::string CloudEntity::getName() const
{
    return "/" + table + "(PartitionKey='" + partitionKey + "',RowKey='" + rowKey + "')";
}

std::string CloudEntity::getPath() const
{
    return getName() + getSignature(table);
}

bool isFacebookLoggedIn()
{
    return isSocialNetworkLoggedIn("facebook");
}

bool hasFacebookUserId()
{
    return !getSocialNetworkUser("facebook").empty();
}

std::optional<CloudEntity> findPlayerEntity()
{
    const std::string user = getSocialNetworkUser("facebook");
    // The user must not be empty, because the last character is taken from it below.
    if (!isFacebookLoggedIn() || user.empty())
        return std::nullopt;
    // The last character of the id serves as the partition, so user 1001 is row 1001 in partition
    // 1. Another rule would no longer find the saves stored under this one.
    return CloudEntity{cloudTablePrefix() + "FacebookSaves", user, user.substr(user.size() - 1)};
}

CloudEntity getDebugEntity()
{
    const std::string machine = Device::instance()->getUDID();
    // Here the partition is the first character, not the last as for players.
    return {cloudTablePrefix() + "DebugSaves", machine, machine.substr(0, 1)};
}

std::string makePlayerEntry(const CloudEntity& entity, const std::string& archive, const CloudProgress& progress)
{
    return makeAtomEntry(entity, makeEntityKeyProperties(entity) + element("progress", progress.mainGame) +
                                     element("quests", progress.quests) + element("puzzles", progress.puzzles) +
                                     makeSaveProperties(archive) +
                                     element("platform", Device::instance()->getDeviceDesc()));
}

std::string makeDebugEntry(const CloudEntity& entity, const std::string& archive)
{
    // There is no progress among these properties, so readCloudEntry() takes such an entry for
    // none.
    return makeAtomEntry(entity, makeEntityKeyProperties(entity) + element("udid", entity.rowKey) +
                                     makeSaveProperties(archive));
}

std::optional<CloudSave> readCloudEntry(const std::string& text)
{
    TiXmlDocument document;
    if (!parseSavedXml(document, text, "entry"))
        return std::nullopt;
    const TiXmlElement* const content = document.RootElement()->FirstChildElement("content");
    const TiXmlElement* const properties = content ? content->FirstChildElement("m:properties") : nullptr;
    // Only the main progress is required; quests and puzzles may be missing and then stay -1.
    if (!properties || readNumber(properties, "progress") < 0)
        return std::nullopt;

    CloudSave save = {
        {readNumber(properties, "progress"), readNumber(properties, "quests"), readNumber(properties, "puzzles")}, ""};
    std::string archive;
    for (std::size_t number = 0;; ++number)
    {
        const std::string piece = getXmlText(properties->FirstChildElement("d:" + pieceName(number)));
        // The first missing or empty piece ends the archive, so pieces after a gap are not read.
        if (piece.empty())
            break;
        // Checked after a piece was found, so exactly 252 pieces are still accepted and a 253rd
        // makes the entry invalid.
        if (number == mostPieces)
            return std::nullopt;
        archive += piece;
    }
    save.archive = base64Decode(archive);
    // An entry without pieces is valid and has an empty archive, but text that decodes to nothing
    // makes the whole entry count as none.
    return save.archive.empty() && !archive.empty() ? std::nullopt : std::optional(save);    // a damaged one is there
}
