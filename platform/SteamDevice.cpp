#include "platform/SteamDevice.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Log.h"
#include "core/MainThread.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "framework/AppGlutWindow.h"
#include "framework/ScalingImage.h"
#include "platform/PlistReader.h"
#include "platform/Program.h"
#include "platform/SaveFile.h"

#include <Poco/Environment.h>
#include <Poco/Exception.h>
#include <Poco/Path.h>
#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>

namespace fs = std::filesystem;

namespace
{
constexpr int paidGame = 4;

Config* settings()
{
    return Application::instance() ? Application::instance()->getConfig() : nullptr;
}

std::string getSetting(const std::string& key)
{
    return settings() ? settings()->getString(key) : "";
}

std::string makeSaveRoot(const std::string& gameId)
{
    std::error_code error;
    const fs::path folder = fs::path(Poco::Path::dataHome()) / "Quorv" / gameId;
    fs::create_directories(folder, error);
    if (!error)
        return folder.string();

    const std::string substitute = fs::absolute("temp", error).string();
    ofLog(OF_WARNING, "%s can't be made, so the saves go to %s", folder.string(), substitute);
    return substitute;
}

// "" for a path outside the folder, "." for the folder itself.
std::string placeInside(const std::string& folder, const std::string& path)
{
    const fs::path place = fs::path(path).lexically_normal().lexically_relative(fs::path(folder).lexically_normal());
    return place.empty() || *place.begin() == ".." ? "" : place.string();
}

std::string makeUDID()
{
    try
    {
        const std::string address = Poco::Environment::nodeId();
        return address.find_first_not_of("0:") == std::string::npos ? "win32" : md5Hex(address);
    }
    catch (const Poco::Exception&)
    {
        return "win32";    // no adapter
    }
}
}

SteamDevice::SteamDevice(const std::string& dataRoot) : dataRoot(dataRoot), saveRoot(makeSaveRoot(getGameID()))
{
    // A server or program that hangs up while we talk to it is told apart by the failed write.
    std::signal(SIGPIPE, SIG_IGN);
    SteamDevice::applyGameType();
    saveKey = readShippedSettings().getAesKey("save_key", getGameID());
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

bool SteamDevice::claimSaves() const
{
    const std::string path = joinPath(saveRoot, ".lock");
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);    // stays open until the game ends
    return flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;         // not every disk knows locks
}

bool SteamDevice::readFile(const std::string& path, std::string& text)
{
    return readWholeFile(path.starts_with('/') || path.starts_with(dataRoot) ? path : joinPath(dataRoot, path), text);
}

std::string SteamDevice::inSaveFolder(const std::string& path) const
{
    return path.starts_with('/') || !Application::instance() ? path
                                                             : joinPath(Application::instance()->getSaveFolder(), path);
}

// Names from files and servers end up in paths, and none of them may reach what isn't ours.
bool SteamDevice::mayChange(const std::string& path) const
{
    Application* const application = Application::instance();
    const bool isOurs = !placeInside(saveRoot, path).empty() ||
                        (application && !placeInside(application->getSaveFolder(), path).empty());
    if (!isOurs)
        ofLog(OF_WARNING, "%s: lies outside the save folder and stays as it is", path);
    return isOurs;
}

bool SteamDevice::readSaveFile(const std::string& path, std::string& text)
{
    const std::string file = inSaveFolder(path);
    std::error_code error;
    text.clear();
    return fs::is_regular_file(file, error) && (readSoundSave(file, text) || recoverSaveFile(path, text));
}

bool SteamDevice::readSoundSave(const std::string& file, std::string& text) const
{
    std::string bytes;
    std::error_code error;
    const bool isWhole = readWholeFile(file, bytes) && !(bytes.empty() && fs::exists(previousCopyOf(file), error));
    return isWhole && unframeSaveText(bytes, saveKey, text);
}

bool SteamDevice::recoverSaveFile(const std::string& path, std::string& text)
{
    const std::lock_guard guard(saveLock);
    const std::string file = inSaveFolder(path);
    if (!mayChange(file))
        return false;

    std::string bytes;
    const bool hasPrevious = readWholeFile(previousCopyOf(file), bytes) && unframeSaveText(bytes, saveKey, text);
    ofLog(OF_ERROR, "%s: damaged and set aside; %s", file,
          hasPrevious ? "the save before it takes its place" : "there is no save before it");
    setFileAside(file, hasPrevious);
    return hasPrevious;
}

bool SteamDevice::writeSaveFile(const std::string& path, const std::string& bytes)
{
    const std::lock_guard guard(saveLock);
    const std::string file = inSaveFolder(path);
    if (!mayChange(file))
        return false;

    std::error_code error;
    fs::create_directories(fs::path(file).parent_path(), error);    // the disk may have been full when it was due
    const bool written = writeFileAtomically(file, frameSaveText(bytes, saveKey));
    if (!written)
    {
        ofLog(OF_ERROR, "%s: can't be written", file);
        runOnMainThread([] { sendEvent("event_save_failed"); });
    }
    return written;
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
    if (!mayChange(file) || fs::is_directory(file, error))
        return;

    fs::remove(file, error);
    fs::remove(previousCopyOf(file), error);
}

bool SteamDevice::createDirectory(const std::string& path)
{
    const std::string folder = inSaveFolder(path);
    std::error_code error;
    return mayChange(folder) && (fs::create_directories(folder, error) || fs::is_directory(folder, error));
}

void SteamDevice::removeDirectory(const std::string& path)
{
    const std::string folder = inSaveFolder(path);
    std::error_code error;
    if (mayChange(folder) && placeInside(saveRoot, folder) != ".")
        fs::remove_all(folder, error);
}

bool SteamDevice::listFiles(const std::string& folder, std::vector<FileEntry>& entries)
{
    entries.clear();
    std::error_code error;
    for (fs::directory_iterator entry(inSaveFolder(folder), error), end; !error && entry != end; entry.increment(error))
    {
        const std::string name = entry->path().filename().string();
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
    return readSaveFile(path, bytes) && image.load(bytes, keepPixels);
}

int SteamDevice::getGameType() const
{
    return gameType;
}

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
    gameType = gameTypeToString(type) == name ? type : paidGame;
}

std::string SteamDevice::getUDID() const
{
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
    if (name == "gift_market_link" || name == "review")
        return getSetting(name);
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

void SteamDevice::toggleFullscreen()
{
    if (!settings())
        return;

    bool fullscreen = !isFullscreen();
    settings()->setBool("Windowed", !fullscreen);
    if (AppGlutWindow::instance())
        AppGlutWindow::instance()->setFullscreen(fullscreen);
    sendEvent("e_change_window_mode", nullptr, &fullscreen);
}
