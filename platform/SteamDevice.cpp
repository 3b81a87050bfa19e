/*
 * Serves a desktop game its files, identity, links, clipboard and window mode, mostly by turning
 * names into checked paths and handing the work to helpers. Shipped files are read below dataRoot
 * and saves below saveRoot, both with the one saveKey taken from the shipped settings. The save
 * methods that check a path resolve it with inSaveFolder, then ask isOurs, and only then touch the
 * disk. Changes to save files run under saveLock, while plain reads go without it until a repair
 * is needed. claimSaves belongs before the first save, since it also completes replacements that
 * were cut short.
 */
#include "platform/SteamDevice.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Log.h"
#include "core/MainThread.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "framework/AppGlutWindow.h"
#include "framework/ScalingImage.h"
#include "platform/PlistReader.h"
#include "platform/Program.h"
#include "platform/SaveFile.h"
#include "platform/SaveFolder.h"

#include <Poco/Environment.h>
#include <Poco/Exception.h>
#include <Poco/Path.h>
#include <Poco/TemporaryFile.h>
#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <utility>

namespace fs = std::filesystem;

namespace
{
// Null as long as there is no Application, so callers here need an answer of their own for that
// case.
Config* settings()
{
    return Application::instance() ? Application::instance()->getConfig() : nullptr;
}

std::string getSetting(const std::string& key)
{
    return settings() ? settings()->getString(key) : "";
}

// Where it really lies, whatever links lead there. The last name stays, as a link there would be replaced.
fs::path resolveFolder(const fs::path& path)
{
    // With the error code a folder that can't be resolved gives an empty path instead of an
    // exception.
    std::error_code error;
    return fs::weakly_canonical(path.parent_path(), error) / path.filename();
}

// "" for a path outside the folder, "." for the folder itself.
std::string placeInside(const std::string& folder, const std::string& path)
{
    std::error_code error;
    const fs::path place = resolveFolder(fs::path(path).lexically_normal())
                               .lexically_normal()
                               .lexically_relative(fs::weakly_canonical(folder, error));
    // An empty result means the two paths have nothing to compare, and it has to be tested first
    // because begin() of an empty path can't be read. In a normalized relative path ".." can only
    // stand at the front, so looking at the first name is enough: for /s, the path /s/a/../../b
    // becomes ../b and is refused.
    return place.empty() || *place.begin() == ".." ? "" : place.string();
}

std::string makeUDID()
{
    try
    {
        const std::string address = Poco::Environment::nodeId();
        // An address of nothing but zeros and colons, like 00:00:00:00:00:00, tells no machines
        // apart and counts as no adapter.
        return address.find_first_not_of("0:") == std::string::npos ? "win32" : md5Hex(address);
    }
    catch (const Poco::Exception&)
    {
        return "win32";    // no adapter
    }
}
}

// Members are made in the order of the header, so makeSaveRoot runs before saveKey, claim and
// saveLock exist and must not use them.
SteamDevice::SteamDevice(const std::string& dataRoot) : dataRoot(dataRoot), saveRoot(makeSaveRoot())
{
    // A server or program that hangs up while we talk to it is told apart by the failed write.
    std::signal(SIGPIPE, SIG_IGN);
    SteamDevice::applyGameType();
    // saveKey has no value until this line, and it comes out of config.txt, so that file itself
    // has to be plain text.
    saveKey = readShippedSettings().getAesKey("save_key", getGameID());
}

SteamDevice::~SteamDevice()
{
    // The body runs while the key, the claim and the lock still exist; they go only after it, so
    // work still queued has to end here.
    saves->finish();
}

// Tries three places in turn: the data folder of the user, "temp" below the working folder, and a
// fresh temporary name. The player is told when the first one fails, since saves made earlier
// won't be found in the others.
std::string SteamDevice::makeSaveRoot()
{
    const std::string folder = (fs::path(Poco::Path::dataHome()) / "Quorv" / SteamDevice::getGameID()).string();
    std::error_code error;
    if (makePrivateFolder(folder))
    {
        fs::permissions(folder, fs::perms::owner_all, error);    // earlier versions let others in
        return folder;
    }

    std::string substitute = fs::absolute("temp", error).string();
    // A link called "temp" is refused even if the folder it leads to could be used.
    if (fs::is_symlink(substitute, error) || !makePrivateFolder(substitute))
        substitute = Poco::TemporaryFile::tempName();    // another user's, or no room for one
    // tempName only makes up a name, so the folder still has to be made. For "temp" this merely
    // repeats the call that has just succeeded.
    makePrivateFolder(substitute);
    ofLog(OF_WARNING, "%s can't be made or belongs to somebody else, so the saves go to %s", folder, substitute);
    // The lambda keeps its own copy of the name, as it may run after this function has returned.
    runOnMainThread([folder] { sendTextEvent("event_save_homeless", nullptr, folder); });
    return substitute;
}

Config SteamDevice::readShippedSettings()
{
    std::string text;
    SteamDevice::readFile("data/config.txt", text);
    return Config(text);
}

const std::string& SteamDevice::getSaveRoot() const
{
    return saveRoot;
}

bool SteamDevice::claimSaves()
{
    if (!claim.take(saveRoot))
        return false;
    // Only the holder of the claim gets here; otherwise the half-done replacement of a game that
    // is still running could be taken for an abandoned one.
    finishReplacing(saveRoot);
    return true;
}

bool SteamDevice::readFile(const std::string& path, std::string& text)
{
    // Paths that are absolute or already begin with dataRoot stay as they are, so a path that was
    // joined once can be passed again.
    const std::string file = path.starts_with('/') || path.starts_with(dataRoot) ? path : joinPath(dataRoot, path);
    if (!readWholeFile(file, text))
        return false;
    // The enciphered bytes move out of text because unframeSaveText writes its result there. Plain
    // files leave bytes empty and are done without the key.
    const std::string bytes = text.starts_with("AES") ? std::move(text) : "";    // some come enciphered
    return bytes.empty() || unframeSaveText(bytes, saveKey, text);
}

// A relative name belongs to the current save folder, which needs an Application; without one it
// is returned unchanged.
std::string SteamDevice::inSaveFolder(const std::string& path) const
{
    return path.starts_with('/') || !Application::instance() ? path : joinPath(getSaveFolder(), path);
}

// Names from files and servers end up in paths, and none of them may reach what isn't ours. A player's folder may be a
// link to where they want their saves.
bool SteamDevice::isOurs(const std::string& path) const
{
    const fs::path place = fs::path(path).lexically_normal().lexically_relative(saveRoot);
    const std::string player = place.empty() ? ".." : place.begin()->string();
    // The first test takes paths that really end up below saveRoot. The second allows for a linked
    // player's folder: if saveRoot/Ada leads to /mnt/ada, then saveRoot/Ada/game.xml resolves to
    // /mnt/ada/game.xml, which is outside saveRoot but inside the resolved folder of Ada. A name
    // of ".." is no player, or the parent of saveRoot would count as one.
    const bool isInside = !placeInside(saveRoot, path).empty() ||
                          (player != ".." && !placeInside(joinPath(saveRoot, player), path).empty());
    if (!isInside)
        ofLog(OF_WARNING, "%s: lies outside the save folder and stays as it is", path);
    return isInside;
}

SaveState SteamDevice::readSave(const std::string& path, std::string& text)
{
    const std::string file = inSaveFolder(path);
    std::error_code error;
    text.clear();
    if (!isOurs(file))
        return SaveState::Missing;
    const SaveState state = readSaveText(file, saveKey, text);
    // A missing save with a previous copy is a loss to be repaired; without one it is just a new
    // game and stays Missing.
    const bool canBeRepaired = state == SaveState::Missing && fs::exists(previousCopyOf(file), error);
    return canBeRepaired || state == SaveState::Damaged ? recoverSave(path, text) : state;
}

// Also for callers whose save deciphers well but makes no sense to them. On Repaired, text holds
// the previous save. It takes saveLock itself, so it must not be called with the lock held.
SaveState SteamDevice::recoverSave(const std::string& path, std::string& text)
{
    const std::lock_guard guard(saveLock);
    const std::string file = inSaveFolder(path), previous = previousCopyOf(file);
    if (!isOurs(file))
        return SaveState::Missing;

    const SaveState state = readSaveText(previous, saveKey, text);
    // Nothing has been moved yet, so a previous copy that can't be read at the moment leaves both
    // files for another try.
    if (state == SaveState::Unreadable)
        return state;
    const bool hasPrevious = state == SaveState::Sound;
    ofLog(OF_ERROR, "%s: missing or damaged and set aside; %s", file,
          hasPrevious ? "the save before it takes its place" : "there is no sound save before it");
    setFileAside(file, hasPrevious);
    // A damaged previous copy goes as well, or the next read would find it and start another
    // repair.
    if (state == SaveState::Damaged)
        setFileAside(previous, false);
    return hasPrevious ? SaveState::Repaired : SaveState::Damaged;
}

bool SteamDevice::writeSaveFile(const std::string& path, const std::string& bytes)
{
    const std::lock_guard guard(saveLock);
    const std::string file = inSaveFolder(path), parent = fs::path(file).parent_path().string();
    if (!isOurs(file))
        return false;
    std::error_code error;
    // A missing folder may be one whose replacement was interrupted. That is finished first,
    // before an empty folder is made under its name.
    if (!fs::exists(parent, error))
        finishReplacing(saveRoot);
    makePrivateFolder(parent);    // somebody has moved or deleted it, or the disk was full
    // The lock file may have vanished together with the folder.
    claim.renew();

    const std::string framed = frameSaveText(bytes, saveKey);
    // Measured after framing, since the framed size is what a later read meets. A save too large
    // for that must not push out one that can be read.
    const bool canBeRead = framed.size() <= getLargestSize(file);
    if (canBeRead && writeFileAtomically(file, framed))
        return true;
    ofLog(OF_ERROR, "%s: %s", file,
          canBeRead ? "can't be written" : "is larger than any save, so the former one stays");
    return false;
}

bool SteamDevice::replaceSaveFiles(const std::string& path, const std::map<std::string, std::string>& files)
{
    const std::string folder = inSaveFolder(path);
    std::map<std::string, std::string> framed;
    // Every name and size is checked before the disk is touched, so a single bad entry refuses the
    // whole set and the folder stays as it was.
    for (const auto& [name, text] : files)
    {
        framed[name] = frameSaveText(text, saveKey);
        if (!isOurs(joinPath(folder, name)) || framed[name].size() > getLargestSize(name))
            return false;
    }
    const std::lock_guard guard(saveLock);
    const bool isReplaced = replaceFiles(folder, framed);
    if (!isReplaced)
        ofLog(OF_ERROR, "%s: the disk doesn't take other saves, so these stay", folder);
    return isReplaced;
}

bool SteamDevice::fileExists(const std::string& path)
{
    std::error_code error;
    return fs::exists(inSaveFolder(path), error);
}

void SteamDevice::deleteFile(const std::string& path)
{
    const std::lock_guard guard(saveLock);
    const std::string file = inSaveFolder(path);
    std::error_code error;
    // fs::remove would also delete an empty folder, so folders are turned away here.
    if (!isOurs(file) || fs::is_directory(file, error))
        return;

    fs::remove(previousCopyOf(file), error);    // first, or it would take the place of the other
    fs::remove(file, error);
}

bool SteamDevice::createDirectory(const std::string& path)
{
    const std::string folder = inSaveFolder(path);
    return isOurs(folder) && makePrivateFolder(folder);
}

void SteamDevice::removeDirectory(const std::string& path)
{
    const std::string folder = inSaveFolder(path);
    std::error_code error;
    // The root passes isOurs as ".", but removing it would take the saves of all players.
    if (!isOurs(folder) || placeInside(saveRoot, folder) == ".")
        return;
    const std::lock_guard guard(saveLock);
    fs::remove_all(folder, error);
}

bool SteamDevice::moveDirectory(const std::string& path, const std::string& newPath)
{
    const std::string folder = inSaveFolder(path), newFolder = inSaveFolder(newPath);
    if (!isOurs(folder) || !isOurs(newFolder))
        return false;
    const std::lock_guard guard(saveLock);
    const bool isMoved = moveFolder(folder, newFolder);
    if (!isMoved)
        ofLog(OF_ERROR, "%s: can't become %s", folder, newFolder);
    return isMoved;
}

bool SteamDevice::listFiles(const std::string& folder, std::vector<FileEntry>& entries)
{
    entries.clear();
    std::error_code error;
    // A folder that is missing or fails midway ends the loop with error set, and the result is
    // false even if some entries were collected.
    for (fs::directory_iterator entry(inSaveFolder(folder), error), end; !error && entry != end; entry.increment(error))
    {
        const std::string name = entry->path().filename().string();
        // Has its own error code, so an entry that vanishes meanwhile is listed as a file and
        // doesn't end the listing.
        std::error_code ignored;
        if (!name.starts_with('.'))
            entries.push_back({name, entry->is_directory(ignored)});
    }
    std::ranges::sort(entries, {}, &FileEntry::name);
    return !error;
}

bool SteamDevice::loadImage(const std::string& path, bool keepPixels, ScalingImage& image)
{
    std::string bytes;
    // Compares resolved places and not the beginning of the text, because dataRoot/../x.png begins
    // with dataRoot and yet lies outside.
    const bool cameWithTheGame = !placeInside(dataRoot, path).empty();    // the rest were downloaded
    return (cameWithTheGame ? readFile(path, bytes) : readSaveFile(path, bytes)) && image.load(bytes, keepPixels);
}

int SteamDevice::getGameType() const
{
    return gameType;
}

// The first call with settings stores the current type, and later calls return the stored one even
// after applyGameType has chosen another. Without settings nothing is stored.
int SteamDevice::getInitialGameType() const
{
    const std::string key = "config_initial_game_type";
    if (!settings())
        return gameType;
    if (!settings()->has(key))
        settings()->setSignedInt(key, gameType);
    return settings()->getSignedInt(key);
}

void SteamDevice::applyGameType()
{
    const std::string name = toUpper(readShippedSettings().getString("game_type"));
    const int type = parseGameType(name);
    // Turning the type back into its name shows whether the name was known: "f2p" becomes "F2P"
    // and survives the round trip, while a name that doesn't come back the same means PaidGame.
    gameType = gameTypeToString(type) == name ? type : PaidGame;
}

std::string SteamDevice::getUDID() const
{
    // Worked out once per process and shared by all devices.
    static const std::string id = makeUDID();
    return id;
}

std::string SteamDevice::getDeviceResolution() const
{
    int width = 0, height = 0;
    AppGlutWindow::getScreenSize(width, height);
    return formatString("%dx%d", width, height);
}

// "de_AT.UTF-8" is somebody in Austria.
std::string SteamDevice::getRegion() const
{
    // LC_ALL goes first because it overrides LANG. A value without "_", such as "C.UTF-8", names
    // no country and leads to the next variable.
    for (const char* variable : {"LC_ALL", "LANG"})
    {
        const std::string locale = Poco::Environment::get(variable, "");
        const std::size_t country = locale.find('_');
        if (country != std::string::npos)
            return toLower(locale.substr(country + 1, 2));
    }
    return "en";
}

std::string SteamDevice::getLink(const std::string& name) const
{
    if (name == "facebook" || name == "twitter")
        return getSetting("social_net_" + name + "_account");
    if (name == "gift_market_link")
        return getSetting(name);
    if (name == "review")
        return getService(name);
    // Names without a rule above come back unchanged.
    return name;
}

std::string SteamDevice::loadLinks(const std::string& keyPath) const
{
    return PlistReader().readValue("data/links.plist", keyPath);
}

std::string SteamDevice::getClipboardText()
{
    // Whoever owns the clipboard may be hanging.
    Program reader({"timeout", "1", "xclip", "-selection", "clipboard", "-out"}, Program::Pipe::FromOutput);
    const std::string text = reader.readAll();
    // The output is read to its end before finish() is asked, as a program with a full pipe would
    // never end. If xclip is missing, fails or takes longer than a second, the text last set here
    // is the answer.
    return reader.finish() ? text : clipboard;
}

void SteamDevice::setClipboardText(const std::string& text)
{
    clipboard = text;    // for machines without xclip
    Program writer({"xclip", "-selection", "clipboard", "-in"}, Program::Pipe::ToInput);
    writer.write(text);
}

bool SteamDevice::isFullscreen() const
{
    return settings() && !settings()->getBool("Windowed");
}

bool SteamDevice::hasGraphicsCard() const
{
    const AppGlutWindow* const window = AppGlutWindow::instance();
    // Without a window there is nothing to ask, and a card is assumed.
    return !window || window->hasGraphicsCard();
}

void SteamDevice::toggleFullscreen()
{
    if (!settings())
        return;

    bool fullscreen = !isFullscreen();
    settings()->setBool("Windowed", !fullscreen);
    if (AppGlutWindow::instance())
        AppGlutWindow::instance()->setFullscreen(fullscreen);
    // Listeners get the address of a local variable, so it is valid only until this function
    // returns.
    sendEvent("e_change_window_mode", nullptr, &fullscreen);
}
