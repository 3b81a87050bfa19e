/*
 * Checks CSVParser through its public methods: rows() turns a text into nested lists so that whole
 * results can be compared, and the last test asks for line numbers and for places outside the
 * table.
 */
#include "core/CSVParser.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
std::vector<std::vector<std::string>> rows(const std::string& text, char separator = ',')
{
    CSVParser parser(separator);
    parser.parse(text);
    std::vector<std::vector<std::string>> result(parser.getRowCount());
    for (int row = 0; row < parser.getRowCount(); ++row)
    {
        for (int column = 0; column < parser.getColumnCount(row); ++column)
            result[row].push_back(parser.getField(column, row));
    }
    return result;
}
}

TEST(CSVParser, splitsRowsAndFields)
{
    EXPECT_THAT(
        rows("\xEF\xBB\xBF"
             "a , b c\r\n\r\n  \n1,\n,\nlast,"),
        ElementsAre(ElementsAre("a", "b c"), ElementsAre("1", ""), ElementsAre("", ""), ElementsAre("last", "")));
    EXPECT_THAT(rows("a\tb,c\t\n", '\t'), ElementsAre(ElementsAre("a", "b,c", "")));
    EXPECT_THAT(rows(""), ElementsAre());
}

TEST(CSVParser, quotesKeepSeparatorsAndLineEnds)
{
    // The quote inside the third field stays, and a pair of quotes alone still makes a row with
    // one empty field.
    EXPECT_THAT(rows("\"Salt, said \"\"he\"\"\n\", \" b \" ,5\" pipe\n\"\"\n"),
                ElementsAre(ElementsAre("Salt, said \"he\"\n", " b ", "5\" pipe"), ElementsAre("")));
    EXPECT_THAT(rows("a,\"never closed\nb"), ElementsAre(ElementsAre("a", "never closed\nb")));
}

TEST(CSVParser, answersForFieldsThatDoNotExist)
{
    CSVParser parser;
    parser.parse("a\n\nb,c,\"d\n\"\ne");
    EXPECT_EQ(parser.getLine(1), 3);
    EXPECT_EQ(parser.getLine(2), 5);
    EXPECT_EQ(parser.getMaxColumnCount(), 3);
    EXPECT_EQ(parser.getColumnCount(3), 0);
    // Row 0 has one field; the answer must not be b, the next in the parser's flat list.
    EXPECT_EQ(parser.getField(1, 0), "");
    EXPECT_EQ(parser.getField(-1, 1), "");
}
