/*
 * Cuts and trims texts, changes their letters, and turns numbers into text and back. The number
 * readers share one path: readInteger or readReal fills a wide variable that starts at 0, and the
 * value is then brought into the range of the narrower result. The list parsers at the end combine
 * splitString with these readers.
 */
#include "core/Strings.h"

#include "core/ReadNumber.h"

#include <algorithm>
#include <limits>

namespace
{
constexpr std::string_view whiteSpace = " \t\n\r\v\f";
constexpr std::string_view listSeparators = " ,;";

template <class Number> Number clampTo(int64_t value)
{
    // A bare cast would wrap: 5000000000 would become 705032704 as an int, where the clamp gives
    // 2147483647. Number may be no wider than int64_t, as the largest uint64_t would turn into the
    // limit -1.
    return static_cast<Number>(
        std::clamp<int64_t>(value, std::numeric_limits<Number>::min(), std::numeric_limits<Number>::max()));
}

float toFloat(double value)
{
    constexpr double largest = std::numeric_limits<float>::max();
    // Casting a double beyond the range of float is undefined, so it is limited first.
    return static_cast<float>(std::clamp(value, -largest, largest));
}
}

std::vector<std::string> splitString(const std::string& text, const std::string& separators, bool dropEmpty)
{
    std::vector<std::string> pieces;
    if (text.empty())
        return pieces;

    const std::string_view whole = text;
    size_t start = 0;
    // With <= a separator at the very end still yields its empty piece: "a," gives "a" and "".
    while (start <= whole.size())
    {
        // Without the min, the last piece would end at npos, and end + 1 would wrap to 0 and start
        // all over.
        const size_t end = std::min(whole.find_first_of(separators, start), whole.size());
        const std::string_view piece = trimView(whole.substr(start, end - start));
        if (!dropEmpty || !piece.empty())
            pieces.emplace_back(piece);
        start = end + 1;
    }
    return pieces;
}

std::vector<std::string> ofSplitString(const std::string& text, const std::string& delimiter)
{
    std::vector<std::string> pieces;
    size_t start = 0;
    size_t end;
    // An empty delimiter would be found at every start without moving on, so such a text stays in
    // one piece.
    while (!delimiter.empty() && (end = text.find(delimiter, start)) != text.npos)
    {
        pieces.push_back(text.substr(start, end - start));
        start = end + delimiter.size();
    }
    pieces.push_back(text.substr(start));
    return pieces;
}

std::string_view trimView(std::string_view text)
{
    const size_t first = text.find_first_not_of(whiteSpace);
    // For blanks alone, substr would throw at npos.
    if (first == text.npos)
        return {};
    return text.substr(first, text.find_last_not_of(whiteSpace) - first + 1);
}

std::string trimString(const std::string& text)
{
    return std::string(trimView(text));
}

std::string toLower(const std::string& text)
{
    std::string result = text;
    for (char& c : result)
    {
        // The bytes of longer UTF-8 characters lie outside this range and stay as they are.
        if (c >= 'A' && c <= 'Z')
            c += 'a' - 'A';
    }
    return result;
}

std::string toUpper(const std::string& text)
{
    std::string result = text;
    for (char& c : result)
    {
        if (c >= 'a' && c <= 'z')
            c -= 'a' - 'A';
    }
    return result;
}

int findFirstOf(const std::string& text, const std::string& characters, int start)
{
    // A negative start would become a huge size_t and find nothing.
    const size_t position = text.find_first_of(characters, std::max(start, 0));
    return position == text.npos ? -1 : static_cast<int>(position);
}

std::string intToString(int value)
{
    return std::to_string(value);
}

std::string unsignedToString(uint64_t value, int width)
{
    std::string text = std::to_string(value);
    if (width > static_cast<int>(text.size()))
        text.insert(0, width - text.size(), '0');
    return text;
}

std::string groupDigits(int64_t value)
{
    std::string text = std::to_string(value);
    const std::size_t first = value < 0 ? 1 : 0;
    // Going from right to left keeps the places still to come where they are. "-1234" has place 5
    // and first 1: the space goes in at 2, and the loop ends. Since first skips the sign, "-123"
    // gets no space.
    for (std::size_t place = text.size(); place > first + 3;)
        text.insert(place -= 3, "\u00A0");    // the same in all languages, and never the end of a line
    return text;
}

std::string ofToString(int value)
{
    return std::to_string(value);
}

std::string ofToStringPrecision(double value, int digits)
{
    return formatString("%." + std::to_string(std::max(digits, 0)) + "f", value);
}

int ofToInt(const std::string& text)
{
    int64_t value = 0;
    readInteger(text, value);
    return clampTo<int>(value);
}

float ofToFloat(const std::string& text)
{
    double value = 0;
    readReal(text, value);
    return toFloat(value);
}

int ofHexToInt(const std::string& text)
{
    int64_t value = 0;
    readInteger(text, value, 16);
    // Clamping to uint32_t keeps all 32 bits: "FFFFFFFF" becomes -1, where a clamp to int would
    // stop at 0x7FFFFFFF.
    return static_cast<int>(clampTo<uint32_t>(value));
}

uint32_t stringToUInt(const std::string& text, bool* whole)
{
    int64_t value = 0;
    const size_t length = readInteger(text, value);
    if (whole)
        *whole = length > 0 && length == text.size();

    constexpr int64_t largest = std::numeric_limits<uint32_t>::max();
    // Negative numbers wrap within 32 bits, so "-2" gives 4294967294. What lies further out on
    // either side gives the largest value.
    return value < -largest || value > largest ? largest : static_cast<uint32_t>(value);
}

int32_t stringToInt(const std::string& text, bool* whole)
{
    int64_t value = 0;
    const size_t length = readInteger(text, value);
    if (whole)
        *whole = length > 0 && length == text.size();
    return clampTo<int32_t>(value);
}

bool stringToBool(const std::string& text, bool* whole)
{
    bool isNumber;
    const uint32_t value = stringToUInt(text, &isNumber);
    if (whole)
        *whole = isNumber;
    // "5x" is false although it starts with 5, and so is the word "true".
    return isNumber && value != 0;
}

void parseFloatPair(const std::string& text, float (&values)[2])
{
    // Dropping empty pieces makes "3, 4" two numbers and not three. A piece that is no number
    // still counts, as 0.
    const std::vector<std::string> pieces = splitString(text, std::string(listSeparators), true);
    for (size_t i = 0; i < std::min(pieces.size(), std::size(values)); ++i)
        values[i] = ofToFloat(pieces[i]);
}

void parseIntList(const std::string& text, int (&values)[4])
{
    const std::vector<std::string> pieces = splitString(text, std::string(listSeparators), true);
    for (size_t i = 0; i < std::min(pieces.size(), std::size(values)); ++i)
        values[i] = ofToInt(pieces[i]);
}
