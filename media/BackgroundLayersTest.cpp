/*
 * Reads one small document with two atlases and checks where the layers lie and which colours are
 * taken over, then tries an empty document.
 */
#include "media/BackgroundLayers.h"

#include "core/Xml.h"

#include <gtest/gtest.h>

TEST(BackgroundLayers, placesAreCountedInCells)
{
    TiXmlDocument document;
    document.Parse(R"(<Background>
        <Size width="100" height="50"/>
        <Layer name="fire" x="2" y="1" path="a.png" bgcolor="ffc2402c"/>
        <Layer name="water" x="0" y="3" path="a.png" addition="1" bgcolor="blue"/>
        <Layer name="air" path="b.png"/>
    </Background>)");
    std::map<std::string, uint32_t> colors;
    std::map<std::string, std::vector<BackgroundLayer>> layers;
    ASSERT_TRUE(readBackgroundLayers(document, colors, layers));

    // Neither "blue", which is no hex number, nor the missing colour of "air" leaves an entry.
    EXPECT_EQ(colors, (std::map<std::string, uint32_t>{{"fire", 0xFFC2402C}}));
    ASSERT_EQ(layers["a.png"].size(), 2u);
    EXPECT_EQ(layers["a.png"][0].rect, (ofRectangle{200, 50, 100, 50}));
    EXPECT_EQ(layers["a.png"][1].addition, "1");
    // Without x and y a layer lies in the first cell.
    EXPECT_EQ(layers["b.png"][0].rect, (ofRectangle{0, 0, 100, 50}));

    EXPECT_FALSE(readBackgroundLayers(TiXmlDocument(), colors, layers));
}
