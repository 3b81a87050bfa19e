/*
 * Parses each input as CSV and reads the last field of every row, which must have a column.
 */
#include "core/CSVParser.h"
#include "fuzz/Fuzz.h"

void readText(const std::string& text)
{
    CSVParser parser;
    parser.parse(text);
    for (int row = 0; row < parser.getRowCount(); ++row)
    {
        require(parser.getColumnCount(row) > 0);
        parser.getField(parser.getColumnCount(row) - 1, row);
    }
}
