/*
 * Checks the settings against files held in a map instead of on a disk: a test puts texts under
 * their paths, calls load() or reload() and looks at the values. Where a written file is compared,
 * SaveQueue::finish() has to come first, because save() only hands the text to the queue. The
 * cases cover the layers, saving, damaged and old files, numbers, shop bonuses and decryption.
 */
#include "core/Config.h"
#include "core/FakeApplication.h"
#include "core/SaveQueue.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
// The two references point into application, so it has to be declared before them.
struct ConfigTest : testing::Test
{
    FakeApplication application;
    Config& config = application.config;
    std::map<std::string, std::string>& files = application.device.files;
};

// Holds the one key "price_attempts"; the others fall through to the player's values and the
// defaults.
struct Override : ConfigurationProvider
{
    bool hasValue(const std::string& key) const override { return key == "price_attempts"; }
    std::string getValue(const std::string&) const override { return value; }
    void setValue(const std::string&, const std::string& newValue) override { value = newValue; }
    std::string value = "7";
};
}

TEST_F(ConfigTest, layersCoverEachOther)
{
    files["data/data/config.txt"] = "price_attempts 80\nmana_for_open_episode 60\nfresh 1\n";
    // The second "name" wins over the first, which also shows that a carriage return at the end is
    // harmless. "empty" has no blank and still becomes a key.
    files["save/config.txt"] = "mana_for_open_episode 50\nname Ann of  Green\r\nname Ann  B\nempty\n";
    config.load();

    EXPECT_EQ(config.getInt("initgame_params_hint1"), 5u);
    EXPECT_EQ(config.getInt("price_attempts"), 80u);
    EXPECT_EQ(config.getInt("mana_for_open_episode"), 50u);
    EXPECT_EQ(config.getString("name"), "Ann  B");
    EXPECT_TRUE(config.has("empty"));
    EXPECT_FALSE(config.has(""));

    Override provider;
    config.setProvider(&provider);
    // Goes to the provider alone, so once that is taken out the 80 of the shipped file shows
    // again, not 9.
    config.setInt("price_attempts", 9);
    EXPECT_EQ(config.getInt("price_attempts"), 9u);
    config.setProvider(nullptr);
    EXPECT_EQ(config.getInt("price_attempts"), 80u);

    files["save/config.txt"] = "name Bob\n";    // another player
    config.reload();
    EXPECT_EQ(config.getString("name"), "Bob");
    EXPECT_EQ(config.getInt("mana_for_open_episode"), 60u);
}

TEST_F(ConfigTest, onlyThePlayersValuesAreWrittenAndReadBack)
{
    config.load();
    EXPECT_FALSE(config.isChanged());
    config.setString("text", "two\nlines");
    config.setSignedInt("pin", -1);
    config.mergeText("episode 3\npin -1\n");
    EXPECT_TRUE(config.isChanged());

    config.save();
    EXPECT_FALSE(config.isChanged());
    SaveQueue::instance().finish();
    // The map sorts the keys, the line break has become a blank, and no default is among the
    // lines.
    EXPECT_EQ(files["save/config.txt"], "episode 3\npin -1\ntext two lines\n");

    config.setInt("episode", 3);
    EXPECT_FALSE(config.isChanged());
}

TEST_F(ConfigTest, aDamagedFileGivesWayToTheOneBeforeAndElseGivesWhatItCan)
{
    struct Disk : FakeDevice
    {
        SaveState recoverSave(const std::string& path, std::string& text) override
        {
            return readFile(path + ".previous", text) ? SaveState::Repaired : SaveState::Damaged;
        }
    } disk;
    disk.files["save/config.txt"] = "hints 3\ninitg\x01\xF3\x7F\x15 1500\n";
    config.load();
    // Neither key of this file is a default, so it is refused, yet with nothing better to be had
    // its readable line still counts.
    EXPECT_EQ(config.getInt("hints"), 3u);

    // "Windowed" is a built-in key and makes this text acceptable. The letter below has only
    // "Dear" and "hints", so its "hints 7" is not used.
    disk.files["save/config.txt.previous"] = "hints 4\nmana 1500\nWindowed 1\n";
    for (const std::string& text : {disk.files["save/config.txt"], std::string("Dear Ann,\nhints 7 and love\n")})
    {
        disk.files["save/config.txt"] = text;
        config.reload();
        EXPECT_EQ(config.getInt("hints"), 4u) << text;
        EXPECT_EQ(config.getInt("mana"), 1500u) << text;
    }
}

TEST_F(ConfigTest, anOldFileWaitsForItsConversionAndIsNotWrittenOver)
{
    const std::string old = "max_episode 2\n";
    files["save/config.txt"] = old;
    // "max_episode" is no default, so it is this function that gets the file accepted as the
    // player's.
    config.needsSaveConversion = [](const Config& read) { return read.has("max_episode") && !read.has("version"); };
    config.load();
    EXPECT_FALSE(config.has("max_episode"));

    config.setInt("mana", 5);
    config.save();
    SaveQueue::instance().finish();
    EXPECT_EQ(files["save/config.txt"], old);

    EXPECT_EQ(config.createFromPendingText()->getInt("max_episode"), 2u);
    // Lifts the block and saves at once. "max_episode" is gone because nothing copied it from the
    // pending text, while "mana" had been waiting in memory.
    config.clearPendingText();
    EXPECT_EQ(config.createFromPendingText(), nullptr);
    SaveQueue::instance().finish();
    EXPECT_EQ(files["save/config.txt"], "mana 5\n");
}

TEST_F(ConfigTest, readsOnlyWholeNumbers)
{
    const struct
    {
        std::string text;
        uint32_t number;
        int32_t signedNumber;
        bool flag;
    } cases[] = {
        {"12", 12, 12, true},       {"0", 0, 0, false},    {"-1", 0xFFFFFFFF, -1, true},
        {"12 apples", 0, 0, false}, {"true", 0, 0, false}, {"", 0, 0, false},
    };
    for (const auto& [text, number, signedNumber, flag] : cases)
    {
        config.setString("value", text);
        EXPECT_EQ(config.getInt("value"), number) << text;
        EXPECT_EQ(config.getSignedInt("value"), signedNumber) << text;
        EXPECT_EQ(config.getBool("value"), flag) << text;
    }

    int first = 1, second = 2;
    config.setString("pair", "60");
    EXPECT_FALSE(config.getIntPair("pair", first, second));
    EXPECT_EQ(first, 1);
    EXPECT_TRUE(config.getIntPair("promo_universe_timeout", first, second));
    EXPECT_EQ(std::pair(first, second), std::pair(60, 120));
}

TEST_F(ConfigTest, listsShopBonusesByNumber)
{
    // Made from a text it has no defaults; otherwise the built-in "shop_bonus_1" and its like
    // would be in the list.
    Config bonuses("shop_bonus_10 a\nshop_bonus_9 b\nshop_bonus_9_state c\nshop_bonus_ d\ndisabled_shop_bonus_1 e\n");
    EXPECT_THAT(bonuses.getShopBonuses(), ElementsAre("shop_bonus_", "shop_bonus_9", "shop_bonus_10"));
}

TEST_F(ConfigTest, decryptsSecrets)
{
    const std::string key = "000102030405060708090a0b0c0d0e0f";
    AesKey bytes;
    ASSERT_TRUE(aesKeyFromHex(key, bytes));
    config.setString("config_key", key);
    // The length 13 keeps the three zero bytes of the literal. Encryption pads them to one block
    // of 16, and the cut at the first zero removes zeros and padding together, leaving 10
    // characters.
    config.setString("signature", base64Encode(aesEncrypt(std::string("sv=1&sig=x\0\0\0", 13), bytes, AesKey{})));
    EXPECT_EQ(config.getDecryptedString("signature"), "sv=1&sig=x");
    EXPECT_EQ(config.getDecryptedString("missing"), "");
}
