/*
 * Checks shortening, comparing and rewriting of prices against two small price tables served by a
 * fake device. The expected texts in the last test go through the whole path from
 * parsePriceTemplate over localisePrice to formatPrice.
 */
#include "shop/purchases/PriceText.h"
#include "core/FakeApplication.h"

#include <gtest/gtest.h>

struct PriceTextTest : testing::Test, FakeApplication
{
    PriceTextTest()
    {
        // The folder name is in small letters here and in capitals below, so both ways of writing
        // it are covered. "free" has no number and must not disturb the table.
        device.files["data/price_localization/de/prices.xml"] =
            "<Prices><Price>4.99</Price><Price>9.99</Price><Price>free</Price></Prices>";
        device.files["data/price_localization/RU/prices.xml"] =
            "<Prices><Price>299</Price><Price>1399</Price></Prices>";
    }
};

TEST_F(PriceTextTest, pricesAreShortened)
{
    const struct
    {
        const char *text, *shortened;
    } cases[] = {
        {"99,00 RUB", "99p."}, {"99 руб.", "99 p."}, {"4,001", "4,001"}, {"$5.00", "$5"}, {"4,99 €", "4,99 €"}};
    for (const auto& [text, shortened] : cases)
        EXPECT_EQ(shortenPriceText(text), shortened);
}

TEST_F(PriceTextTest, areComparedAsNumbers)
{
    EXPECT_EQ(priceToNumber({"", "4,99 €", ""}), 499);
    EXPECT_EQ(priceToNumber({"", "free", ""}), 0);
    // More digits than an int32_t can hold end at its maximum instead of wrapping around.
    EXPECT_EQ(priceToNumber({"", "99999999999", ""}), 2147483647);
}

TEST_F(PriceTextTest, otherPricesAreWrittenInTheSameStyle)
{
    const struct
    {
        const char* style;
        uint32_t amount;
        const char* price;
    } cases[] = {
        {"4,99 €", 500, "9,99 €"},
        {"4,99 €", 499, "9,99 €"},    // the next usual price
        {"4,99 €", 1200, "12,00 €"},
        {"4,99 €", 123456, "1,234,56 €"},       // none is that high
        {"4 €", 7, "9.99 €"},                   // gains cents
        {"49,90 руб.", 50000, "1 399 руб."},    // loses them
        {"1.234", 1999, "1,999"},
        {"0.99", 247, "2.47"},    // no such currency
        {"4,99 €", 0, "---"},
    };
    // 1200 is above the highest usual price, 999, so it is kept. 7 is first multiplied by 100 and
    // then raised to 999, because the table has cents.
    for (const auto& [style, amount, price] : cases)
        EXPECT_EQ(formatOldPrice(parsePriceTemplate(style), amount), price) << style << " " << amount;
}
