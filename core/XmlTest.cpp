/*
 * Checks the reading and writing of XML from the outside: texts go through loadXmlDocument or the
 * parse functions, and the tests look at the values read, the result returned or the log. The
 * fixture's fake device supplies the file, and its document is used again by successive calls
 * within a test. The log is caught from stderr, so an empty string means that nothing was
 * complained about.
 */
#include "core/Xml.h"
#include "core/FakeDevice.h"
#include "core/StringStringProperty.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace
{
struct XmlTest : testing::Test
{
    FakeDevice device;
    TiXmlDocument document;

    // What the log says about a file of this text.
    std::string complaint(const std::string& text)
    {
        device.files["shop.xml"] = text;
        testing::internal::CaptureStderr();
        loadXmlDocument(document, "shop.xml");
        return testing::internal::GetCapturedStderr();
    }
};
}

TEST_F(XmlTest, attributesHaveFallbacks)
{
    parseXmlDocument(document,
                     "<a n=' 12px' f='1.5' none='x' c='80ff0000' p='3, 4' q_x='7'>\n<!-- c -->  two \n words</a>", "");
    const TiXmlElement* element = document.RootElement();

    // A decimal number may have a blank before it and letters behind: " 12px" gives 12, while the
    // same text read as hexadecimal further down gives the fallback.
    EXPECT_EQ(getXmlAttributeInt(element, "n", 5), 12);
    EXPECT_EQ(getXmlAttributeInt(element, "none", 5), 5);
    EXPECT_EQ(getXmlAttributeFloat(element, "f"), 1.5f);
    EXPECT_EQ(getXmlAttributeFloat(nullptr, "f", 2), 2);
    EXPECT_EQ(getXmlAttributeHex(element, "c"), 0x80FF0000);
    EXPECT_EQ(getXmlAttributeHex(element, "n", 9), 9u);
    EXPECT_EQ(getXmlAttributePointList(element, "p"), (ofPoint{3, 4}));
    EXPECT_EQ(getXmlAttributePoint(element, "q", {1, 2, 3}), (ofPoint{7, 2, 3}));
    EXPECT_EQ(getXmlAttributeFloatRange(element, "f"), 1.5f);
    // "3, 4" is a range that gives a value from 3 up to but not including 4, whereas the lone 1.5
    // comes back as it is.
    EXPECT_GE(getXmlAttributeFloatRange(element, "p"), 3);
    EXPECT_LT(getXmlAttributeFloatRange(element, "p"), 4);
    EXPECT_EQ(getXmlText(element), "two words");
    EXPECT_EQ(getXmlText(nullptr, "none"), "none");
}

TEST_F(XmlTest, logsWhereAFileIsBrokenAndKeepsWhatStandsBefore)
{
    // Each text has its <Item/> in front of the fault, so that the part kept can be told from an
    // empty document. In "1 < 2" the "<" counts as the start of a tag, whose name is then missing.
    const struct
    {
        const char* text;
        const char* complaint;
    } cases[] = {
        {"<Shop>\n<Item/>\n<Item>\n</Shop>", "shop.xml:4: </Shop> where </Item> is expected"},
        {"<Shop>\n<Item/>\n", "shop.xml:1: <Shop> is never closed"},
        {"<Shop><Item/>\n<Item price=5/></Shop>", "shop.xml:2: the value of the attribute price needs quotes"},
        {"<Shop><Item/>\n<Item id='1' id='2'/></Shop>", "shop.xml:2: the attribute id is there twice"},
        {"<Shop><Item/>\n1 < 2</Shop>", "shop.xml:2: a name is expected, not \" 2</Shop>\""},
        {"<Shop><Item/>\nsalt & pepper</Shop>", "shop.xml:2: \"&\" must be written \"&amp;\""},
        {"<Shop><Item/>\n&#x </Shop> x41;</Shop>", "shop.xml:2: \"&#\" begins no character"},
        {"<Shop><Item/>\n<!-- </Shop>", "shop.xml:2: <!-- without -->"},
        {"<Shop><Item/></Shop>\n</Shop>", "shop.xml:2: </Shop> closes nothing"},
        {"<Shop><Item/>\xE4</Shop>", "shop.xml: the text is not UTF-8"},
    };

    for (const auto& [text, expected] : cases)
    {
        EXPECT_THAT(complaint(text), HasSubstr(expected)) << text;
        // ASSERT, since the next line goes through the root.
        ASSERT_TRUE(document.RootElement()) << text;
        EXPECT_TRUE(document.RootElement()->FirstChildElement("Item")) << text;
    }

    // checkXml() accepts a text of blanks alone, so this complaint has to come from the loading.
    EXPECT_THAT(complaint("\n"), HasSubstr("no root element"));
    EXPECT_FALSE(loadXmlDocument(document, ""));
    EXPECT_EQ(complaint("\xEF\xBB\xBF<?xml version='1.0'?><!DOCTYPE a><a b='&quot;>'><![CDATA[</b>]]>&#228;</a>"), "");
}

TEST_F(XmlTest, hostileTextsNeitherOverflowTheStackNorTakeForever)
{
    // The first two go far beyond the limits of checkXml(), 300 levels and 250 attributes; the
    // third has 200000 signs to complain about.
    std::string deep, attributes = "<a", signs = "<a>";
    for (int i = 0; i < 200000; ++i)
    {
        deep += "<a>";
        attributes += " a" + std::to_string(i) + "=''";
        signs += '&';
    }

    EXPECT_THAT(complaint(deep), HasSubstr("nested too deeply"));
    EXPECT_THAT(complaint(attributes + "/>"), HasSubstr("too many attributes"));
    EXPECT_THAT(complaint(signs + "</a>"), HasSubstr("&amp;"));
    complaint("<a>\xF0");    // a character cut off by the end of the text
}

TEST_F(XmlTest, aSaveIsWholeOrNone)
{
    // The bytes F6 and DF are no UTF-8 here. The literal is split behind them because the "e"
    // would be read as a further hex digit.
    const struct
    {
        const char* text;
        bool isWhole;
    } cases[] = {
        {"<Save><Element name='Fire'/><Element name='Größe'/></Save>", true},
        {"<Save><Element name='Fire'/>", false},    // cut between two tags
        {"<Save><Element name='Fi\x01re'/></Save>", false},
        {"<Save><Element name='Gr\xF6\xDF"
         "e'/></Save>",
         false},
        {"<Other/>", false},
        {"", false},
    };
    for (const auto& [text, isWhole] : cases)
        EXPECT_EQ(parseSavedXml(document, text, "Save"), isWhole) << text;
}

TEST_F(XmlTest, propertiesAreReadBackAsWritten)
{
    StringStringProperty properties;
    properties.set("motto", "\"salt\" & <pepper>\nä");
    properties.set("empty", "");
    TiXmlElement element("Widget");
    properties.serialize(&element);

    ASSERT_TRUE(parseXmlDocument(document, xmlToText(element), ""));
    StringStringProperty copy;
    // Has to be gone after the reading, or the entries would differ.
    copy.set("old", "1");
    EXPECT_TRUE(copy.deserialize(document.RootElement()));
    EXPECT_EQ(copy.entries(), properties.entries());

    // A failed reading leaves nothing behind, not even the entries from the successful one.
    EXPECT_FALSE(copy.deserialize(document.RootElement()->FirstChildElement()));
    EXPECT_TRUE(copy.entries().empty());
}
