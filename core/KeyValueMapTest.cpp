/*
 * Checks that KeyValueMap copes with untidy text and survives a round trip, and that LetterMap
 * replaces whole UTF-8 characters. The letter test takes its XML from a FakeDevice, set up before
 * load().
 */
#include "core/KeyValueMap.h"
#include "core/FakeDevice.h"
#include "core/LetterMap.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(KeyValueMap, readsAndWritesPairs)
{
    KeyValueMap map(" score = 12 pts; a=b = c;;flag ; score=13;");
    // The pairs come out in the order of their names, and the second score has replaced the first.
    EXPECT_EQ(map.toString(), "a = b = c;flag = ;score = 13;");
    EXPECT_EQ(map.getInt("score"), 13);
    EXPECT_EQ(map.getInt("none"), 0);
    EXPECT_EQ(map.getString("flag", "fallback"), "");

    map.setList("cells", {"Fire", "", "Air"}, ",");
    map.setFloat("speed", 0.25f);
    std::vector<std::string> cells = {"old"};
    const KeyValueMap copy(map.toString());
    copy.getList("none", ",", cells);
    EXPECT_THAT(cells, ElementsAre("old"));
    copy.getList("cells", ",", cells);
    EXPECT_THAT(cells, ElementsAre("Fire", "", "Air"));
    EXPECT_EQ(copy.getString("speed"), "0.250000000");
    EXPECT_EQ(copy.getFloat("speed"), 0.25f);
}

TEST(LetterMap, replacesWholeCharacters)
{
    FakeDevice device;
    device.files["alphabet.xml"] = "<Alphabet><Letter name='ä'>ae</Letter><Letter name='ё'>е</Letter></Alphabet>";
    LetterMap letters;
    ASSERT_TRUE(letters.load("alphabet.xml"));
    // "ж" has no entry and stays, and so does the last byte, the beginning of a character that is
    // cut off.
    EXPECT_EQ(letters.apply("Käse ёж \xC3"), "Kaese еж \xC3");
}
