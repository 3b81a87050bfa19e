#pragma once

#include "core/Crypto.h"
#include "core/Device.h"
#include "platform/SaveClaim.h"

#include <map>
#include <mutex>
#include <string>
#include <vector>

class Config;

// What every desktop build shares: files, identity, links, clipboard.
class SteamDevice : public Device
{
public:
    explicit SteamDevice(const std::string& dataRoot);
    ~SteamDevice() override;
    const std::string& getSaveRoot() const;    // the folder of all players' saves; made when it is missing
    // False while another game runs on the same saves: each would write over what the player does in the other.
    bool claimSaves();

    bool readFile(const std::string& path, std::string& text) override;
    SaveState readSave(const std::string& path, std::string& text) override;
    SaveState recoverSave(const std::string& path, std::string& text) override;
    bool writeSaveFile(const std::string& path, const std::string& bytes) override;
    bool replaceSaveFiles(const std::string& folder, const std::map<std::string, std::string>& files) override;
    bool fileExists(const std::string& path) override;
    void deleteFile(const std::string& path) override;
    bool createDirectory(const std::string& path) override;
    void removeDirectory(const std::string& path) override;
    bool moveDirectory(const std::string& path, const std::string& newPath) override;
    bool listFiles(const std::string& folder, std::vector<FileEntry>& entries) override;
    bool loadImage(const std::string& path, bool keepPixels, ScalingImage& image) override;

    int getGameType() const override;
    int getInitialGameType() const override;
    void applyGameType() override;
    std::string getUDID() const override;
    std::string getDeviceResolution() const override;
    std::string getRegion() const override;

    std::string getLink(const std::string& name) const override;
    std::string loadLinks(const std::string& keyPath) const override;
    std::string getClipboardText() override;
    void setClipboardText(const std::string& text) override;

    bool isFullscreen() const override;
    bool hasGraphicsCard() const override;
    void toggleFullscreen() override;

private:
    std::string makeSaveRoot();
    Config readShippedSettings();
    std::string inSaveFolder(const std::string& path) const;
    bool isOurs(const std::string& path) const;

    std::string dataRoot, saveRoot;
    AesKey saveKey;
    int gameType = 0;
    SaveClaim claim;
    std::mutex saveLock;    // one save file changes at a time; reading goes on meanwhile
    std::string clipboard;
};
