/*
 * Keeps settings as texts under their keys in two maps, the defaults and the player's own values,
 * with an optional provider asked before both. The typed getters and setters go through
 * getString() and setString(). load() needs the defaults in place first, since they help to decide
 * whether a text is taken for a player's file. While a file waits for conversion in pendingText,
 * save() writes nothing. The lock is recursive, so methods may call each other while they hold it.
 */
#include "core/Config.h"

#include "core/Device.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "core/Utf8.h"

#include <algorithm>
#include <sstream>

namespace
{
const std::string shopBonusPrefix = "shop_bonus_";
constexpr std::size_t largestMerged = 3 << 18;    // half of what can be saved; the rest is for what the player owns

// The last line of a key wins.
void readValues(const std::string& text, auto& values)
{
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);)
    {
        if (line.ends_with('\r'))
            line.pop_back();

        // Only the first blank splits, so "name Ann of  Green" gives "name" and "Ann of  Green". A
        // line without a blank is a key with an empty value; one that begins with a blank has an
        // empty key and is dropped.
        const std::size_t blank = line.find(' ');
        const std::string key = line.substr(0, blank);
        if (!key.empty())
            values[key] = blank == std::string::npos ? "" : line.substr(blank + 1);
    }
}

bool isControl(char c)
{
    // Without the cast the bytes of UTF-8 letters would be negative where char is signed, and
    // count as control characters.
    return static_cast<unsigned char>(c) < ' ';
}

std::string writeValues(const auto& values)
{
    std::string text;
    for (const auto& [key, value] : values)
    {
        std::string line = key + " " + value;
        // A line break inside a value would begin another setting when the file is read back. Only
        // the written text changes; the value in memory keeps its line break.
        std::ranges::replace_if(line, isControl, ' ');
        text += line + "\n";
    }
    return text;
}

std::string playerFile()
{
    return getSavePath("config.txt");
}
}

Config::Config()
{
    setDefaults();
    addToReloadList(this);
}

Config::Config(const std::string& text)
{
    readValues(text, userValues);
}

// Any text has lines that begin with a word, but only the game's own have its words there.
bool Config::isPlayerFile(const std::string& text) const
{
    const Config read(text);
    const std::lock_guard guard(lock);
    const auto isKnown = [this](const auto& entry) { return defaults.contains(entry.first); };
    // A plain text without values passes, so an empty file is not taken for a damaged one.
    // Otherwise one known key is enough, or the word of needsSaveConversion, because an old file
    // may hold no key of the defaults.
    return isPlainText(text) && (read.userValues.empty() || std::ranges::any_of(read.userValues, isKnown) ||
                                 (needsSaveConversion && needsSaveConversion(read)));
}

void Config::load()
{
    std::string shipped, own;
    Device::instance()->readFile(getDataPath("data/config.txt"), shipped);
    {
        const std::lock_guard guard(lock);
        readValues(shipped, defaults);
    }
    SaveQueue::instance().read(playerFile(),
                               [&](const std::string& text)
                               {
                                   own = text;    // without a sound one before it a damaged one is still the best
                                   return isPlayerFile(text);
                               });
    const bool isOld = needsSaveConversion && needsSaveConversion(Config(own));

    const std::lock_guard guard(lock);
    if (isOld)
        pendingText = own;
    else
        readValues(own, userValues);
    changed = false;
}

void Config::reload()
{
    {
        const std::lock_guard guard(lock);
        // load() only adds and replaces, so without this the former player's keys would survive
        // wherever the new file lacks them.
        userValues.clear();
        defaults.clear();
        pendingText.reset();
    }
    setDefaults();
    load();
    if (onReloaded)
        onReloaded();
}

void Config::save()
{
    const std::lock_guard guard(lock);
    if (pendingText)
        return;
    // The function holds its own copy of the values, so changes made after this call cannot get
    // into this write.
    SaveQueue::instance().write(playerFile(), [values = userValues] { return writeValues(values); });
    changed = false;
}

bool Config::isChanged() const
{
    const std::lock_guard guard(lock);
    return changed;
}

void Config::mergeText(const std::string& text)
{
    Values values;
    readValues(text, values);
    const std::lock_guard guard(lock);
    Values all = values;
    // insert() skips the keys that are already there, so the new text wins and the size is that of
    // the merged file. It is measured before the first setString(), so a text that is too large
    // changes nothing.
    all.insert(userValues.begin(), userValues.end());
    if (writeValues(all).size() > largestMerged)
        return ofLog(OF_WARNING, "%d new settings are too much to be saved, so the former ones stay", values.size());
    for (const auto& [key, value] : values)
        setString(key, value);
}

std::unique_ptr<Config> Config::createFromPendingText() const
{
    const std::lock_guard guard(lock);
    return pendingText ? std::make_unique<Config>(*pendingText) : nullptr;
}

void Config::clearPendingText()
{
    const std::lock_guard guard(lock);
    if (!pendingText)
        return;

    pendingText.reset();
    save();    // at once, or the old file would be converted again at the next start
}

bool Config::has(std::string_view key) const
{
    const std::lock_guard guard(lock);
    return !key.empty() &&
           ((provider && provider->hasValue(std::string(key))) || userValues.contains(key) || defaults.contains(key));
}

std::string Config::getString(std::string_view key) const
{
    const std::lock_guard guard(lock);
    if (provider && provider->hasValue(std::string(key)))
        return provider->getValue(std::string(key));

    // The first layer that has the key decides, even with an empty value: a player's line with
    // just "price_attempts" hides the default 100, and getInt() gives 0.
    for (const Values* layer : {&userValues, &defaults})
    {
        if (const auto entry = layer->find(key); entry != layer->end())
            return entry->second;
    }
    return "";
}

bool Config::getBool(std::string_view key) const
{
    return getInt(key) != 0;
}

uint32_t Config::getInt(std::string_view key) const
{
    bool whole = false;
    const uint32_t value = stringToUInt(getString(key), &whole);
    return whole ? value : 0;
}

int32_t Config::getSignedInt(std::string_view key) const
{
    bool whole = false;
    const int32_t value = stringToInt(getString(key), &whole);
    return whole ? value : 0;
}

bool Config::getIntPair(std::string_view key, int& first, int& second) const
{
    const std::vector<std::string> numbers = splitString(getString(key), " ", true);
    bool firstWhole = false, secondWhole = false;
    if (numbers.size() < 2)
        return false;

    const int a = stringToInt(numbers[0], &firstWhole);
    const int b = stringToInt(numbers[1], &secondWhole);
    if (!firstWhole || !secondWhole)
        return false;

    first = a;
    second = b;
    return true;
}

AesKey Config::getAesKey(const std::string& key, const std::string& gameId) const
{
    AesKey bytes{};
    // aesKeyFromHex() leaves the bytes alone when it refuses a text. An MD5 in hexadecimal has
    // exactly the 32 digits it wants, so the second call succeeds.
    if (!aesKeyFromHex(getString(key), bytes))
        aesKeyFromHex(md5Hex(gameId), bytes);
    return bytes;
}

std::string Config::getDecryptedString(const std::string& key) const
{
    std::string plain;
    if (!aesDecrypt(base64Decode(getString(key)), getAesKey("config_key", Device::instance()->getGameID()), AesKey{},
                    plain, false))
        return "";
    // The decryption leaves any padding in place, so the text ends at its first zero byte; without
    // one all of it is returned.
    return plain.substr(0, plain.find('\0'));
}

void Config::getValuesWithPrefix(const std::string& prefix, std::map<std::string, std::string>& values) const
{
    const std::lock_guard guard(lock);
    // The defaults come first so that the player's values replace them in the result. Keys are
    // sorted, so those with the prefix stand together from lower_bound() on. The provider can only
    // be asked for single keys and adds nothing here.
    for (const Values* layer : {&defaults, &userValues})
    {
        for (auto entry = layer->lower_bound(prefix); entry != layer->end() && entry->first.starts_with(prefix);
             ++entry)
            values[entry->first] = entry->second;
    }
}

std::vector<std::string> Config::getShopBonuses() const
{
    std::map<std::string, std::string> values;
    getValuesWithPrefix(shopBonusPrefix, values);

    // As texts "10" would come before "9", as numbers it comes after. The multimap keeps both
    // "shop_bonus_" and "shop_bonus_0", which share position 0.
    std::multimap<uint32_t, std::string> keysByNumber;
    for (const auto& [key, value] : values)
    {
        const std::string number = key.substr(shopBonusPrefix.size());
        bool whole = number.empty();
        const uint32_t position = number.empty() ? 0 : stringToUInt(number, &whole);
        if (whole)
            keysByNumber.emplace(position, key);
    }

    std::vector<std::string> keys;
    for (const auto& [number, key] : keysByNumber)
        keys.push_back(key);
    return keys;
}

void Config::setString(const std::string& key, const std::string& value)
{
    const std::lock_guard guard(lock);
    if (provider && provider->hasValue(key))
        return provider->setValue(key, value);

    const auto [entry, isNew] = userValues.try_emplace(key, value);
    // try_emplace() leaves an existing value alone, so the old one can still be compared here.
    // Setting the same text again is no change, and an earlier unsaved change is not forgotten.
    changed = changed || isNew || entry->second != value;
    entry->second = value;
}

void Config::setBool(const std::string& key, bool value)
{
    setString(key, value ? "1" : "0");
}

void Config::setInt(const std::string& key, uint32_t value)
{
    setString(key, std::to_string(value));
}

void Config::setSignedInt(const std::string& key, int32_t value)
{
    setString(key, std::to_string(value));
}

void Config::setDefaultString(const std::string& key, const std::string& value)
{
    const std::lock_guard guard(lock);
    defaults[key] = value;
}

void Config::setDefaultInt(const std::string& key, uint32_t value)
{
    setDefaultString(key, std::to_string(value));
}

void Config::setDefaultBool(const std::string& key, bool value)
{
    setDefaultString(key, value ? "1" : "0");
}

void Config::setProvider(ConfigurationProvider* newProvider)
{
    const std::lock_guard guard(lock);
    // Only the pointer is kept, so a provider has to be taken out with nullptr before it is
    // destroyed.
    provider = newProvider;
}

bool isSecretSetting(const std::string& key)
{
    // The added "_" lets "_pin" match at the start of a key as well: "pin_code" is secret, but
    // "fortune_spin_price" is not, because an "s" stands before its "pin".
    const auto isPartOfKey = [lower = "_" + toLower(key)](const char* word)
    { return lower.find(word) != std::string::npos; };
    const char* const words[] = {"token", "secret", "password", "_pin", "save_key", "config_key", "_sas_"};
    return std::ranges::any_of(words, isPartOfKey);
}
