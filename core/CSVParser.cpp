/*
 * Cuts CSV text into rows by moving one view forward over it: parse hands the view to readRow,
 * which passes it on to the field readers, and each removes what it has read. The fields of all
 * rows land in one flat list, and rowEnds tells the rows apart: with ends 2 and 5, row 1 holds
 * fields 2 to 4.
 */
#include "core/CSVParser.h"

#include "core/Device.h"
#include "core/Strings.h"

#include <algorithm>

CSVParser::CSVParser(char separator, char quote) : separator(separator), quote(quote) {}

void CSVParser::parse(const std::string& text)
{
    fields.clear();
    rowEnds.clear();
    rowLines.clear();

    std::string_view rest = text;
    if (rest.starts_with("\xEF\xBB\xBF"))
        rest.remove_prefix(3);    // spreadsheets put this mark in front of UTF-8

    int lineNumber = 1;
    while (!rest.empty())
    {
        const char* const start = rest.data();
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // A line of blanks gives no row, but a separator makes one even where it is itself a
        // blank, such as a tab.
        if (trimView(line).empty() && line.find(separator) == line.npos)
            rest.remove_prefix(line.size());
        else
        {
            rowLines.push_back(lineNumber);
            readRow(rest);
        }
        rest.remove_prefix(std::min<size_t>(rest.size(), 1));    // the line end
        // Counted over all that was read, since a quoted field may have taken several lines.
        lineNumber += static_cast<int>(std::count(start, rest.data(), '\n'));
    }
}

void CSVParser::readRow(std::string_view& rest)
{
    readField(rest);
    while (rest.starts_with(separator))
    {
        rest.remove_prefix(1);
        readField(rest);
    }
    rowEnds.push_back(fields.size());
}

void CSVParser::readField(std::string_view& rest)
{
    const auto plainText = [&]
    {
        const auto end = std::find_if(rest.begin(), rest.end(), [&](char c) { return c == separator || c == '\n'; });
        return rest.substr(0, end - rest.begin());
    };

    std::string& field = fields.emplace_back();
    // Only a quote at the start, after any blanks, opens quoted text; further on it is an ordinary
    // character.
    if (const std::string_view value = trimView(plainText()); value.starts_with(quote))
    {
        rest.remove_prefix(value.data() - rest.data());
        readQuotedText(rest, field);
    }
    // Text between the closing quote and the next separator is joined on: "a"b gives ab.
    const std::string_view plain = plainText();
    field += trimView(plain);
    rest.remove_prefix(plain.size());
}

void CSVParser::readQuotedText(std::string_view& rest, std::string& field) const
{
    while (rest.starts_with(quote))
    {
        rest.remove_prefix(1);
        const std::string_view piece = rest.substr(0, rest.find(quote));
        field += piece;
        // Without a closing quote the piece is the whole rest, and there is no quote behind it to
        // remove.
        rest.remove_prefix(std::min(piece.size() + 1, rest.size()));
        if (rest.starts_with(quote))
            field += quote;    // two quotes stand for one
    }
}

bool CSVParser::parseFile(const std::string& path)
{
    std::string text;
    const bool found = Device::instance()->readFile(path, text);
    // Parsed after a failed read too, so that the rows of an earlier text do not remain.
    parse(text);
    return found;
}

int CSVParser::getRowCount() const
{
    return static_cast<int>(rowEnds.size());
}

int CSVParser::getColumnCount(int row) const
{
    if (row < 0 || row >= getRowCount())
        return 0;
    return static_cast<int>(rowEnds[row] - (row ? rowEnds[row - 1] : 0));
}

int CSVParser::getMaxColumnCount() const
{
    int most = 0;
    for (int row = 0; row < getRowCount(); ++row)
        most = std::max(most, getColumnCount(row));
    return most;
}

int CSVParser::getLine(int row) const
{
    return row < 0 || row >= getRowCount() ? 0 : rowLines[row];
}

std::string CSVParser::getField(int column, int row) const
{
    if (column < 0 || column >= getColumnCount(row))
        return "";
    return fields[(row ? rowEnds[row - 1] : 0) + column];
}
