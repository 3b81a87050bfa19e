/*
 * Checks formatting, splitting, number reading, path handling and the display of durations, with
 * Google Test. The tests share no state and need no order. Two of them walk a table of cases and
 * add the input to the failure message, so that the failing row can be found.
 */
#include "core/Strings.h"
#include "core/FormatTime.h"
#include "core/Paths.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Strings, formatsLikePrintf)
{
    // The double nearest to 1.255 lies a little below it, hence 1.25, and the width 5 puts a blank
    // in front. In -007 the sign counts towards the width.
    EXPECT_EQ(formatString("%d%% of %s, %5.2f|%-4s|%04d|%+d", 50, std::string("all"), 1.255, "ab", -7, 3),
              "50% of all,  1.25|ab  |-007|+3");
    // The int -1 is shown with the 32 bits of its own type, while the 64-bit value keeps all its
    // digits.
    EXPECT_EQ(formatString("%08x %X %u %lu %c %g", 0xFF00u, 255, -1, uint64_t(1) << 40, 'x', 0.1f),
              "0000ff00 FF 4294967295 1099511627776 x 0.1");
    EXPECT_EQ(formatString("%s", std::string(100000, 'x')).size(), 100000u);
}

TEST(Strings, formatsOfTranslatorsDoNoHarm)
{
    const char* nothing = nullptr;

    // The kind of the argument yields to the format: %d takes the number at the start of a text.
    EXPECT_EQ(formatString("%s of %d", "12 pieces", "12 pieces"), "12 pieces of 12");
    EXPECT_EQ(formatString("%s %s", 5, 2.5), "5 2.5");
    // The null pointer and the missing second argument both print as nothing.
    EXPECT_EQ(formatString("[%s%s]", nothing), "[]");
    // In C, %n would write to memory; here it stays plain text, like the unknown %y and the lone
    // percent sign.
    EXPECT_EQ(formatString("%n %y 100%", 1), "%n %y 100%");
    // A width out of a text must not decide how much memory is used.
    EXPECT_LT(formatString("%999999999d", 1).size(), 10000u);
}

TEST(Strings, splitsTexts)
{
    // Blanks are no separators here, so "a b" stays together. The last piece is a blank, which
    // trimming empties.
    EXPECT_THAT(splitString(" a b ,c;; ", ",;", false), ElementsAre("a b", "c", "", ""));
    EXPECT_THAT(splitString(" a b ,c;; ", ",;", true), ElementsAre("a b", "c"));
    EXPECT_THAT(splitString("", ",", false), ElementsAre());
    // Delimiters are matched from the left, so the last of the three colons is left over.
    EXPECT_THAT(ofSplitString(" a::b:::", "::"), ElementsAre(" a", "b", ":"));
}

TEST(Strings, readsNumbers)
{
    EXPECT_EQ(ofToInt(" -12px"), -12);
    EXPECT_EQ(ofToInt("px"), 0);
    // This doesn't even fit into 64 bits, so the reading itself has to stop at a limit before the
    // clamp to int.
    EXPECT_EQ(ofToInt("99999999999999999999"), 2147483647);
    EXPECT_EQ(ofToFloat("1.5e1, 2"), 15);
    EXPECT_EQ(ofToFloat("info"), 0);    // not infinite
    EXPECT_EQ(ofToFloat("+.5"), 0.5f);
    EXPECT_EQ(ofHexToInt("FFFFFFFF"), -1);

    const struct
    {
        const char* text;
        uint32_t number;
        bool whole;
    } cases[] = {
        {"-1", 0xFFFFFFFF, true}, {"5000000000", 0xFFFFFFFF, true}, {"12 ", 12, false}, {"", 0, false}, {"-", 0, false},
    };
    for (const auto& [text, number, isWhole] : cases)
    {
        // Starting with the wrong answer shows whether the call writes to it at all.
        bool whole = !isWhole;
        EXPECT_EQ(stringToUInt(text, &whole), number) << text;
        EXPECT_EQ(whole, isWhole) << text;
    }
}

TEST(Paths, areResolvedFromTheFileThatNamesThem)
{
    // A slash in front of the path drops the folder of the base file. Where no folder is left to
    // go up from, the ".." stays in the result.
    const struct
    {
        const char* baseFile;
        const char* path;
        const char* result;
    } cases[] = {
        {"ui/shop/shop.xml", "item.xml", "ui/shop/item.xml"},
        {"ui/shop/shop.xml", "../box.xml", "ui/box.xml"},
        {"ui/shop/shop.xml", "../../a/../box.xml", "box.xml"},
        {"ui/shop/shop.xml", "/sounds/a.ogg", "sounds/a.ogg"},
        {"/full/data/a.xml", "../b.xml", "/full/b.xml"},
        {"shop.xml", "item.xml", "item.xml"},
        {"shop.xml", "../item.xml", "../item.xml"},
    };

    for (const auto& [baseFile, path, result] : cases)
        EXPECT_EQ(resolveRelativePath(baseFile, path), result) << path;

    // One slash stands at the joint, however many the two sides bring. An empty folder adds none,
    // which would make the path absolute.
    EXPECT_EQ(joinPath("save/", "/a.txt"), "save/a.txt");
    EXPECT_EQ(joinPath("", "a.txt"), "a.txt");
    EXPECT_EQ(joinPath("/", "a.txt"), "/a.txt");
}

TEST(Strings, largeNumbersAreReadInGroupsOfThreeDigits)
{
    for (const auto& [number, text] : {std::pair(0, "0"),
                                       {999, "999"},
                                       {1000, "1\u00A0000"},
                                       {1234567, "1\u00A0234\u00A0567"},
                                       {-123, "-123"},
                                       {-1234, "-1\u00A0234"}})
        EXPECT_EQ(groupDigits(number), text);
}

TEST(FormatTime, showsTheTwoLargestUnits)
{
    const std::string day = "FORMAT_TIME_DAY", hour = "FORMAT_TIME_HOUR", minute = "FORMAT_TIME_MINUTE",
                      second = "FORMAT_TIME_SECOND";

    EXPECT_EQ(formatTime(-5), "0" + second);
    EXPECT_EQ(formatTime(61), "1" + minute + " 1" + second);
    EXPECT_EQ(formatTime(86400 + 7200), "1" + day + " 2" + hour);
    EXPECT_EQ(formatTime(3600 + 65, 0, true), "1" + hour + " 01" + minute + " 05" + second);
    EXPECT_EQ(formatTime(3600), "1" + hour + ":0" + minute);
    // The first two digits of the colour come out reversed: FF as 00, and 00 as ff in the next
    // line.
    EXPECT_EQ(formatTime(3660, 0xFF102030), "1" + hour + "{{color=00102030}}:{{/color}}1" + minute);
    EXPECT_EQ(formatTime(3601, 0x00102030), "1" + hour + "{{color=ff102030}}:{{/color}}0" + minute);
}
