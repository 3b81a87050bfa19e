#include "core/Strings.h"

#include "core/ReadNumber.h"

#include <algorithm>
#include <cstdio>
#include <limits>

namespace
{
constexpr std::string_view whiteSpace = " \t\n\r\v\f";
constexpr std::string_view listSeparators = " ,;";

template <class Number> Number clampTo(int64_t value)
{
    return static_cast<Number>(
        std::clamp<int64_t>(value, std::numeric_limits<Number>::min(), std::numeric_limits<Number>::max()));
}

float toFloat(double value)
{
    constexpr double largest = std::numeric_limits<float>::max();
    return static_cast<float>(std::clamp(value, -largest, largest));
}
}

// Writes one text from a format and its arguments.
class Formatter
{
public:
    explicit Formatter(const std::string& format) : rest(format) {}

    std::string write(const FormatArgument* next, const FormatArgument* end)
    {
        while (takeText())
        {
            const std::string options = takeOptions();
            if (!startsWithOneOf("diuxXcsfg%"))
            {
                result += options;    // no placeholder: the text as it stands
                continue;
            }

            const char letter = rest.front();
            rest.remove_prefix(1);
            if (letter == '%')
                result += '%';
            else if (next != end)
                writeArgument(options, letter, *next++);
        }
        return std::move(result);
    }

private:
    // Formats come from translators too: a slip of theirs must not fill the memory.
    static constexpr int widest = 1000;

    std::string_view rest;
    std::string result;

    bool startsWithOneOf(std::string_view characters) const
    {
        return !rest.empty() && characters.find(rest.front()) != characters.npos;
    }

    // Copies what stands before the next "%"; false at the end.
    bool takeText()
    {
        const size_t length = std::min(rest.find('%'), rest.size());
        result += rest.substr(0, length);
        rest.remove_prefix(length);
        return !rest.empty();
    }

    // "%", flags, width and precision.
    std::string takeOptions()
    {
        std::string options = "%";
        rest.remove_prefix(1);
        for (; startsWithOneOf("-+ #0"); rest.remove_prefix(1))
            options += rest.front();
        options += takeSize();
        if (rest.starts_with('.'))
        {
            rest.remove_prefix(1);
            options += '.' + takeSize();
        }
        rest.remove_prefix(std::min(rest.find_first_not_of("hljztL"), rest.size()));
        return options;
    }

    std::string takeSize()
    {
        int64_t size = 0;
        const size_t length = std::min(rest.find_first_not_of("0123456789"), rest.size());
        readInteger(rest.substr(0, length), size);
        rest.remove_prefix(length);
        return length == 0 ? "" : std::to_string(std::min<int64_t>(size, widest));
    }

    void writeArgument(const std::string& options, char letter, const FormatArgument& argument)
    {
        const bool isUnsigned = argument.kind == FormatArgument::Unsigned;
        switch (letter)
        {
        case 's':
            if (options == "%")
                result += asText(argument);
            else
                print(options + 's', asText(argument).c_str());
            break;
        case 'c':
            result += asCharacter(argument);
            break;
        case 'f':
        case 'g':
            printReal(options + letter, asReal(argument));
            break;
        case 'd':
        case 'i':
            print(options + (isUnsigned ? "llu" : "lld"), asInteger(argument));
            break;
        default:
            print(options + "ll" + letter, asInteger(argument) & (~uint64_t(0) >> (64 - argument.bits)));
        }
    }

    static std::string asText(const FormatArgument& argument)
    {
        if (argument.kind == FormatArgument::Text)
            return std::string(argument.text);
        return formatString(argument.kind == FormatArgument::Real ? "%g" : "%d", argument);
    }

    static std::string asCharacter(const FormatArgument& argument)
    {
        if (argument.kind == FormatArgument::Text)
            return std::string(argument.text.substr(0, 1));
        return std::string(1, static_cast<char>(asInteger(argument)));
    }

    static double asReal(const FormatArgument& argument)
    {
        double value = argument.real;
        if (argument.kind == FormatArgument::Text)
            readReal(argument.text, value);
        else if (argument.kind != FormatArgument::Real)
            value = static_cast<double>(argument.integer);
        return value;
    }

    static int64_t asInteger(const FormatArgument& argument)
    {
        int64_t value = argument.integer;
        if (argument.kind == FormatArgument::Text)
            readInteger(argument.text, value);
        else if (argument.kind == FormatArgument::Real)
            value = truncateReal(argument.real);
        return value;
    }

    template <class Value> void print(const std::string& placeholder, Value value)
    {
        const size_t start = result.size();
        const int length = std::snprintf(nullptr, 0, placeholder.c_str(), value);
        result.resize(start + length + 1);
        std::snprintf(&result[start], length + 1, placeholder.c_str(), value);
        result.pop_back();
    }

    void printReal(const std::string& placeholder, double value)
    {
        const size_t start = result.size();
        print(placeholder, value);
        std::replace(result.begin() + start, result.end(), ',', '.');    // a library may have set the player's locale
    }
};

std::string formatArguments(const std::string& format, std::initializer_list<FormatArgument> arguments)
{
    return Formatter(format).write(arguments.begin(), arguments.end());
}

std::vector<std::string> splitString(const std::string& text, const std::string& separators, bool dropEmpty)
{
    std::vector<std::string> pieces;
    if (text.empty())
        return pieces;

    const std::string_view whole = text;
    size_t start = 0;
    while (start <= whole.size())
    {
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
    return static_cast<int>(clampTo<uint32_t>(value));
}

uint32_t stringToUInt(const std::string& text, bool* whole)
{
    int64_t value = 0;
    const size_t length = readInteger(text, value);
    if (whole)
        *whole = length > 0 && length == text.size();

    constexpr int64_t largest = std::numeric_limits<uint32_t>::max();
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
    return isNumber && value != 0;
}

void parseFloatPair(const std::string& text, float (&values)[2])
{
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
