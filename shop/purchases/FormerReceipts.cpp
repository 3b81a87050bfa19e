/*
 * Merges the files of the same name from the players' folders into the one at path. The order is
 * load, save, finish, delete, so a receipt is always in some file. As a failed save leaves the old
 * files to be read again, load has to accept entries it already knows.
 */
#include "shop/purchases/FormerReceipts.h"

#include "core/Device.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "game/profiles/ProfileList.h"

#include <vector>

void takeOverFromPlayers(const std::string& path, const std::function<void(const std::string& path)>& load,
                         const std::function<void()>& save)
{
    const ProfileList* const players = getProfiles();
    if (!players)
        return;
    std::vector<std::string> found;
    for (const auto& player : players->getProfiles())
    {
        // "data/purchases.xml" becomes "purchases.xml". Without a slash, npos + 1 is 0 and the
        // whole path is the name.
        const std::string file = joinPath(player->getFolder(), path.substr(path.rfind('/') + 1));
        if (!Device::instance()->fileExists(file))
            continue;
        load(file);
        found.push_back(file);
    }
    if (found.empty())
        return;
    save();
    if (!SaveQueue::instance().finish())
        return;    // the next start finds them again
    for (const std::string& file : found)
        SaveQueue::instance().deleteFile(file);
}
