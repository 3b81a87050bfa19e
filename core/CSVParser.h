#pragma once

#include <string>
#include <string_view>
#include <vector>

// Rows of trimmed fields. A field in quotes may hold separators, line ends and doubled quotes.
class CSVParser
{
public:
    explicit CSVParser(char separator = ',', char quote = '"');
    void parse(const std::string& text);    // empty lines give no row
    bool parseFile(const std::string& path);

    int getRowCount() const;
    int getColumnCount(int row) const;
    int getMaxColumnCount() const;
    int getLine(int row) const;                         // where in the text the row begins, from 1
    std::string getField(int column, int row) const;    // "" for one that does not exist

private:
    void readRow(std::string_view& rest);
    void readField(std::string_view& rest);
    void readQuotedText(std::string_view& rest, std::string& field) const;

    char separator, quote;
    std::vector<std::string> fields;    // of all rows, one after the other
    std::vector<size_t> rowEnds;        // where in `fields` each row ends
    std::vector<int> rowLines;
};
