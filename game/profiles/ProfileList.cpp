/*
 * Keeps the players of this machine, each with a folder of saves, and switches the game from one
 * to another. Loading gathers names from the list file and from the folders beside it, and then
 * activates somebody. In a switch the order matters: the former player's progress is saved while
 * the save folder is still theirs, then the folder changes, the list is written and everything
 * reloads. Saves are read, written, moved and deleted through the shared SaveQueue.
 */
#include "game/profiles/ProfileList.h"

#include "core/Application.h"
#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/JsonDocument.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "core/Utf8.h"
#include "framework/AppGlutWindow.h"
#include "game/OpenedElementsManager.h"
#include "media/sound/SoundOptions.h"
#include "ui/ChangeWidgetController.h"

#include <algorithm>

namespace
{
const std::string listFile = "profile.json";
constexpr int mostPlayers = 1000;    // no list that the game wrote is longer

// Names may come from a file that somebody changed, and the folder is deleted with the player.
bool canBeFolder(const std::string& name)
{
    // Separators and colons would lead out of the base folder: "../../home" fails by its slashes.
    const bool isPlain = std::ranges::none_of(
        name,
        [](char c) { return static_cast<unsigned char>(c) < ' ' || std::string("/\\:").find(c) != std::string::npos; });
    // The dot rules out "." and "..", and the last check the list itself with copies such as
    // "profile.json.previous".
    return isPlain && !name.empty() && !name.starts_with('.') && !toLower(name).starts_with(listFile);
}

std::vector<FileEntry> listFolder(const std::string& folder)
{
    std::vector<FileEntry> entries;
    Device::instance()->listFiles(folder, entries);
    return entries;
}

bool hasSaves(const std::string& folder)
{
    // A damaged file that was put aside is no sign that anybody can go on playing there.
    return std::ranges::any_of(listFolder(folder),
                               [](const FileEntry& entry) { return entry.name.find(".damaged") == std::string::npos; });
}

void copyMissingSaves(const std::string& from, const std::string& to)
{
    for (const FileEntry& entry : listFolder(from))
    {
        const std::string copy = joinPath(to, entry.name);
        std::string text;
        // What the player's folder has already is newer and stays, so this can run again after it
        // was broken off. The name check keeps the list and its copies out of the player's folder.
        if (!entry.isFolder && canBeFolder(entry.name) && !Device::instance()->fileExists(copy) &&
            SaveQueue::instance().read(joinPath(from, entry.name), text))
            SaveQueue::instance().write(copy, [text] { return text; });
    }
}

void changeLanguage()
{
    Application::instance()->queueLanguageChange(false);
    if (ChangeWidgetController* screens = getNavigation())
        Application::instance()->addSetupStep([screens] { screens->reopen(); });    // in the new language
}
}

const std::string ProfileList::firstPlayer = "default";

Profile::Profile(const std::string& baseFolder, const std::string& name)
    : name(name), folder(joinPath(baseFolder, name))
{
}

std::string ProfileList::getPath() const
{
    return joinPath(baseFolder, listFile);
}

void ProfileList::load()
{
    profiles.clear();
    // Points into `profiles`, so it can't outlast them.
    active = nullptr;
    baseFolder = getSaveFolder();

    std::string lastActive;
    // Says whether the text is of use; if not, the queue may offer the copy before it. Either way
    // of returning false leaves `profiles` empty, so a refused text adds nobody to the next one.
    const auto readList = [&](const std::string& text)
    {
        const JsonDocument document(text);
        if (!isPlainText(text) || document.child("users").childCount() > mostPlayers)
            return false;
        for (const JsonNodeRef user : document.child("users").children())
            add(user.asString());
        lastActive = document.child("active").asString();
        return !profiles.empty();
    };
    const bool isRead = SaveQueue::instance().read(getPath(), readList);
    // Beside a good list a folder needs saves to count as a player. Without one, empty folders
    // count too.
    findFolders(isRead);
    if (profiles.empty())
        add(firstPlayer);

    // With "default" active but without saves, and saves in Ada's folder, Ada becomes the active
    // one.
    const bool isNameless = lastActive.empty() || lastActive == firstPlayer;
    if (isNameless && !hasSaves(joinPath(baseFolder, firstPlayer)))
    {
        // They have got a name since, and the list is older than that, or lost.
        const auto hasPlayed = [](const auto& profile) { return hasSaves(profile->getFolder()); };
        if (const auto player = std::ranges::find_if(profiles, hasPlayed); player != profiles.end())
            lastActive = (*player)->getName();
    }
    // The last of the three is sure to be found, since somebody was added above if the list was
    // empty.
    for (const std::string& name : {lastActive, firstPlayer, profiles[0]->getName()})
    {
        if (Profile* profile = active ? nullptr : find(name))
            activate(*profile);    // nothing is there yet that could reload
    }
    if (isRead)
        return;
    if (active->getName() == firstPlayer)
        copyMissingSaves(baseFolder, active->getFolder());    // of an older version, which knew one player
    // A list on the disk makes the next load return above, before the copying. So it may be
    // written only after the copies have arrived.
    if (SaveQueue::instance().finish())
        save();    // or the next start copies what is missing
}

// Whatever has become of the list, the folders still tell who has played here.
void ProfileList::findFolders(bool onlyWithSaves)
{
    for (const FileEntry& entry : listFolder(baseFolder))
    {
        const std::string folder = joinPath(baseFolder, entry.name);
        // Players who are listed already come by here too, and add turns them down.
        if (entry.isFolder && std::ssize(profiles) < mostPlayers && (!onlyWithSaves || hasSaves(folder)))
            add(entry.name);
    }
}

void ProfileList::save()
{
    JsonDocument document;
    // Without an active player the entry is missing, and load then picks somebody.
    if (active)
        document.getOrCreateChild("active", JsonString).setString(active->getName());
    const JsonNodeRef users = document.getOrCreateChild("users", JsonArray);
    for (const auto& profile : profiles)
        users.getOrCreateChild("", JsonString).setString(profile->getName());
    // The text is made now and goes along by value, so later changes to the list don't reach this
    // write.
    SaveQueue::instance().write(getPath(), [text = document.toString()] { return text; });
}

Profile* ProfileList::find(const std::string& name) const
{
    const auto isMeant = [&](const auto& profile) { return toLower(profile->getName()) == toLower(name); };
    const auto profile = std::ranges::find_if(profiles, isMeant);
    return profile == profiles.end() ? nullptr : profile->get();
}

bool ProfileList::add(const std::string& name)
{
    if (!canBeFolder(name) || find(name))
        return false;
    profiles.push_back(std::make_unique<Profile>(baseFolder, name));
    return true;
}

void ProfileList::remove(const std::string& name)
{
    Profile* profile = find(name);
    if (!profile)
        return;

    if (profile == active)
    {
        active = nullptr;
        // Before the folder is deleted, so that nothing saved from now on goes there.
        Application::instance()->setSaveFolder(baseFolder);
    }
    // The profile still has to exist here, as it holds the path.
    SaveQueue::instance().deleteFolder(profile->getFolder());
    std::erase_if(profiles, [&](const auto& other) { return other.get() == profile; });
    save();
}

void ProfileList::setActive(const std::string& name)
{
    Profile* profile = find(name);
    if (!profile || profile == active)
        return;

    // Writes to the current save folder, so it can't wait until switchTo has changed that.
    if (active)
        saveProgress();
    switchTo(*profile);
}

void ProfileList::goOnAs(const std::string& name)
{
    // Needs a name that is in the list and somebody who is active; neither is checked here.
    Profile& player = *find(name);
    const std::string former = active->getFolder();
    std::vector<FileEntry> saves;
    // A folder that is missing or can't be listed gives false, and is then not taken for an empty
    // one that may be removed.
    const bool isEmptyFolder = Device::instance()->listFiles(player.getFolder(), saves) && saves.empty();
    if (!saves.empty())
        return setActive(name);    // they have played before, and the list forgot them

    // Before the move, so that the latest changes come along with the rest.
    saveProgress();
    if (isEmptyFolder)
        Device::instance()->removeDirectory(player.getFolder());    // it may hold what file managers hide there
    if (!SaveQueue::instance().moveFolder(former, player.getFolder()))
    {
        // The former player is still active with their folder in place. The new name leaves the
        // list, so that add accepts it another time.
        std::erase_if(profiles, [&](const auto& profile) { return profile.get() == &player; });
        return;    // nobody has lost anything, and the menu asks for the name again
    }
    switchTo(player);
}

void ProfileList::switchTo(Profile& profile)
{
    // Taken now, because the reload replaces the settings by those of the new player.
    const std::string language = config().getString("options_language");
    // Asked before the steps below can put anything into the folder. After goOnAs the moved saves
    // are in it, so that player is usually not new.
    const bool isNew = listFolder(profile.getFolder()).empty();
    activate(profile);
    save();
    IReload::reloadAll();
    Application::instance()->runSaveConversion(false);    // they may not have played since an older version
    applyPlayerSettings();
    if (isNew)
        config().setString("options_language", language);    // of those who play here
    config().setBool("Windowed", ofGetWindowMode() == 0);    // the window stays as it is
    // True for somebody who chose another language earlier; a new player has just taken over the
    // current one.
    if (config().getString("options_language") != language)
        changeLanguage();
    sendEvent("e_change_active_user", this, active);
}

// Changes just the pointer and the folders. Saving before and reloading after are up to the
// caller, and load needs neither.
void ProfileList::activate(Profile& profile)
{
    active = &profile;
    Device::instance()->createDirectory(profile.getFolder());
    Application::instance()->setSaveFolder(profile.getFolder());
}

void saveProgress()
{
    if (config().isChanged())
        config().save();
    if (OpenedElementsManager* const openedElements = getOpenedElements())
        openedElements->save();
}

void applyPlayerSettings()
{
    applySoundOptions();
    // Set once for each player, and kept when they come back.
    if (config().getString("notify_first_run_time").empty())
        config().setInt("notify_first_run_time", static_cast<uint32_t>(currentTime()));
}
