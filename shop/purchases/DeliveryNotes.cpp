/*
 * Remembers in the settings which purchases have been given, as a string of MD5 notes with the
 * newest at the end. addDeliveryNote() changes only the settings in memory, so that the caller can
 * save goods and note together; keepDeliveryNote() comes after that save.
 */
#include "shop/purchases/DeliveryNotes.h"

#include "core/Config.h"
#include "core/Crypto.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "game/profiles/ProfileList.h"

namespace
{
const char* const notesKey = "purchases_delivered";
// A note is 32 hex digits and a semicolon, 33 characters, so this is room for 100. With the 101st,
// the first 33 characters go, which is exactly the oldest note.
constexpr size_t longestNotes = 100 * 33;    // by then the store has long heard of the first ones

std::string makeNote(const std::string& purchase)
{
    return md5Hex(purchase) + ";";
}
}

bool hasDeliveryNote(const std::string& purchase)
{
    const std::string note = makeNote(purchase);
    const auto isIn = [&note](const Config& settings)
    { return settings.getString(notesKey).find(note) != std::string::npos; };
    if (isIn(config()))
        return true;

    const ProfileList* const players = getProfiles();
    if (!players)
        return false;
    for (const auto& player : players->getProfiles())
    {
        std::string text;
        // The active player was covered by config() above; the others' settings exist only in
        // their files.
        if (player.get() != players->getActive() &&
            SaveQueue::instance().read(joinPath(player->getFolder(), "config.txt"), text) && isIn(Config(text)))
            return true;
    }
    return false;
}

void addDeliveryNote(const std::string& purchase)
{
    std::string notes = config().getString(notesKey) + makeNote(purchase);
    if (notes.size() > longestNotes)
        notes.erase(0, notes.size() - longestNotes);
    config().setString(notesKey, notes);
}

bool keepDeliveryNote(const std::string& purchase)
{
    // The save with the goods has to be written before the next one starts, or the two could not
    // become file and earlier copy.
    if (!SaveQueue::instance().finish())
        return false;
    config().setString("purchases_last_kept", makeNote(purchase));    // else both were the same file
    config().save();
    return SaveQueue::instance().finish();
}
