#pragma once

#include "core/Crypto.h"
#include "core/IReload.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The override layer; the application implements it and knows no key by default.
class ConfigurationProvider
{
public:
    virtual ~ConfigurationProvider() = default;
    virtual bool hasValue(const std::string& key) const = 0;
    virtual std::string getValue(const std::string& key) const = 0;
    virtual void setValue(const std::string& key, const std::string& value) = 0;
};

// The settings, a text for each key, in layers: the provider's, the player's own, the defaults. Any thread.
// A settings text has a line for each value: the key, one blank, the value.
class Config : public IReload
{
public:
    Config();                                    // the application's: takes the defaults, joins the reload list
    explicit Config(const std::string& text);    // only the values of a settings text, no defaults, no files
    void load();                                 // data/config.txt over the defaults, then the player's own config.txt
    void reload() override;                      // for another player: everything anew from the files
    void save();                                 // the player's own values, soon on the disk
    bool isChanged() const;                      // since the last load or save
    void mergeText(const std::string& text);     // into the player's values; nothing of what would be too much

    // A player's file that still needs conversion is kept aside: it is neither applied nor written over.
    std::unique_ptr<Config> createFromPendingText() const;    // null when none is kept
    void clearPendingText();                                  // once converted

    bool has(std::string_view key) const;                 // any layer
    std::string getString(std::string_view key) const;    // "" when no layer has it
    bool getBool(std::string_view key) const;             // a whole unsigned number other than 0
    uint32_t getInt(std::string_view key) const;          // 0 unless a whole number; "-1" gives 0xFFFFFFFF
    int32_t getSignedInt(std::string_view key) const;
    bool getIntPair(std::string_view key, int& first, int& second) const;    // "60 120"; false leaves both unchanged
    // 32 hexadecimal digits; without them a key made of the game's name.
    AesKey getAesKey(const std::string& key, const std::string& gameId) const;
    std::string getDecryptedString(const std::string& key) const;    // base64, AES-CBC under "config_key"
    void getValuesWithPrefix(const std::string& prefix, std::map<std::string, std::string>& values) const;
    std::vector<std::string> getShopBonuses() const;    // the keys "shop_bonus_" + number, by that number

    void setString(const std::string& key, const std::string& value);
    void setBool(const std::string& key, bool value);
    void setInt(const std::string& key, uint32_t value);
    void setSignedInt(const std::string& key, int32_t value);
    void setDefaults();    // core/ConfigDefaults.cpp
    void setDefaultString(const std::string& key, const std::string& value);
    void setDefaultInt(const std::string& key, uint32_t value);
    void setDefaultBool(const std::string& key, bool value);

    void setProvider(ConfigurationProvider* provider);
    std::function<bool(const Config&)> needsSaveConversion;    // of the player's file as it was read
    std::function<void()> onReloaded;

private:
    using Values = std::map<std::string, std::string, std::less<>>;
    bool isPlayerFile(const std::string& text) const;

    mutable std::recursive_mutex lock;    // recursive: the provider may look into the settings itself
    ConfigurationProvider* provider = nullptr;
    Values userValues, defaults;
    std::optional<std::string> pendingText;
    bool changed = false;
};

bool isSecretSetting(const std::string& key);    // nobody but the game may read it: logins, passwords, keys

Config& config();    // the game's
