/*
 * Plays through the secret's screen by clicking its element keys, and checks the questions, the
 * stored setting, the elements in the game and the moment the screen is left. The state is read
 * from the visible titles and the filled slots. As the screen takes its next step in update, a
 * complete entry has to be followed by some time. The hash functions are also tested on their own.
 */
#include "screens/settings/PinCode.h"
#include "media/sound/SoundManager.h"
#include "playfield/PlayfieldFixture.h"
#include "screens/RegisterScreens.h"
#include "screens/settings/LayoutPinCode.h"

class PinCode : public PlayfieldFixture
{
protected:
    PinCode() { registerScreenTypes(); }

    void open() { PlayfieldFixture::open<LayoutPinCode>("pin_code/pin_code.xml"); }
    void press(const std::string& digits)
    {
        for (char digit : digits)
            find<JButton>(std::string("element_") + digit)->click();
    }
    void enter(const std::string& digits)
    {
        press(digits);
        // Just the delay set by goOnWith, so this one update takes the next step.
        update(100);
    }
    // What the screen asks for, and how many places are filled.
    std::string look()
    {
        std::string text;
        for (const char* title : {"title_0", "title_1", "title_2"})
            if (find<Widget>(title)->isVisible())
                text += title;
        int filled = 0;
        for (const char* place : {"place0", "place1", "place2", "place3"})
            filled += !find<Widget>(place)->findChild("element")->getChildren().empty();
        return text + " " + std::to_string(filled);
    }
    bool isOn() { return config.getBool("options_kids_safe"); }
    // "Cider" serves as the example of an element that children's mode keeps out of the game.
    bool hidesCider() { return flow->getGame("main_game_1")->getAvailableElements().count("Cider") == 0; }

    SoundManager sounds;
};

TEST_F(PinCode, switchesOnWithASecretGivenTwiceAndOffWithTheSame)
{
    open();
    EXPECT_EQ(look(), "title_1 0");
    press("01");
    EXPECT_EQ(look(), "title_1 2");
    // The 2 and 3 complete 0123; the 4 finds no free place and is dropped.
    enter("234");    // one too many
    EXPECT_EQ(look(), "title_2 0");
    // Differs from 0123 in its last two digits, so the screen asks for a new secret and nothing is
    // switched on.
    enter("0132");
    EXPECT_EQ(look(), "title_1 0");
    EXPECT_FALSE(isOn() || hidesCider());

    enter("0123");
    enter("0123");
    EXPECT_TRUE(isOn() && hidesCider());
    EXPECT_EQ(layoutChanges.size(), 1u);

    close();
    open();
    EXPECT_EQ(look(), "title_0 0");
    enter("0132");
    EXPECT_EQ(messages.back(), "PINCODE_WRONG_CODE");
    EXPECT_EQ(look(), "title_0 0");
    EXPECT_TRUE(isOn() && hidesCider());

    enter("0123");
    EXPECT_FALSE(isOn() || hidesCider());
    EXPECT_EQ(layoutChanges.size(), 2u);
}

TEST_F(PinCode, isSilentWithTheSoundsOff)
{
    sounds.load(getDataPath("sounds/sounds.xml"));
    sounds.soundEffectsOn = false;
    // Takes the results of play as a running number. If neither the failed repetition nor the
    // switching on plays a sound, the next call gives just one more.
    const int before = sounds.play("flash");
    open();
    enter("0123");
    enter("0132");
    enter("0123");
    enter("0123");
    EXPECT_TRUE(isOn());
    EXPECT_EQ(sounds.play("new_element"), before + 1);
}

TEST_F(PinCode, keepsNoReadableSecret)
{
    const std::string hash = hashPin(4711);
    const std::string other = hashPin(4711);
    EXPECT_NE(hash, other);
    // By chance these digits may stand in one of them, not in both.
    EXPECT_TRUE(hash.find("4711") == std::string::npos || other.find("4711") == std::string::npos);
    EXPECT_TRUE(isPin(4711, hash));
    EXPECT_FALSE(isPin(4712, hash));

    // A plain number has lost its leading zeros: entering 0042 gives 42, which matches "42".
    const std::pair<std::string, std::string> olderSettings[] = {{"4711", "4711"}, {"42", "0042"}, {"0", "0000"}};
    for (const auto& [plain, secret] : olderSettings)
    {
        config.setBool("options_kids_safe", true);
        config.setString("options_pin_code", plain);
        open();
        // A wrong secret leaves the mode on and brings the same question back, so the right one
        // can follow without opening the screen again.
        enter("9999");
        EXPECT_TRUE(isOn()) << plain;
        enter(secret);
        EXPECT_FALSE(isOn()) << plain;
        // The right secret also replaces the plain number with a hash.
        EXPECT_NE(config.getString("options_pin_code"), plain);
    }
}
