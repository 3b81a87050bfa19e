#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// One value: any integer, floating-point number, const char*, std::string. Lives as long as the call it is made for.
class FormatArgument
{
public:
    template <class T> FormatArgument(const T& value)
    {
        if constexpr (std::is_floating_point_v<T>)
        {
            kind = Real;
            real = value;
        }
        else if constexpr (std::is_enum_v<T>)
            *this = FormatArgument(static_cast<std::underlying_type_t<T>>(value));
        else if constexpr (std::is_integral_v<T>)
        {
            kind = std::is_signed_v<T> ? Signed : Unsigned;
            integer = static_cast<int64_t>(value);
            bits = sizeof(T) * 8;
        }
        else if constexpr (std::is_pointer_v<T>)
            text = value ? std::string_view(value) : std::string_view();
        else
            text = value;
    }

private:
    friend class Formatter;

    enum
    {
        Text,
        Signed,
        Unsigned,
        Real
    } kind = Text;
    std::string_view text;
    int64_t integer = 0;
    int bits = 64;
    double real = 0;
};

// As printf with the formats d i u x X c s f g, of any length. Formats come from translators too: an argument that is
// missing stays empty, one of another kind is converted.
std::string formatArguments(const std::string& format, std::initializer_list<FormatArgument> arguments);
template <class... Values> std::string formatString(const std::string& format, const Values&... values)
{
    return formatArguments(format, {FormatArgument(values)...});
}

// The trimmed pieces between any of the separator characters; none for an empty text.
std::vector<std::string> splitString(const std::string& text, const std::string& separators, bool dropEmpty);
// The pieces as they are between whole delimiters.
std::vector<std::string> ofSplitString(const std::string& text, const std::string& delimiter);

std::string trimString(const std::string& text);
std::string_view trimView(std::string_view text);
std::string toLower(const std::string& text);    // ASCII letters only
std::string toUpper(const std::string& text);
int findFirstOf(const std::string& text, const std::string& characters, int start = 0);    // -1 for none

std::string intToString(int value);
std::string unsignedToString(uint64_t value, int width = 0);    // with zeros in front up to the width
std::string groupDigits(int64_t value);                         // for large numbers that somebody reads: 12 345
std::string ofToString(int value);
std::string ofToStringPrecision(double value, int digits);    // 12 with 2 digits is "12.00"

// The number at the start of a text, 0 when there is none.
int ofToInt(const std::string& text);
float ofToFloat(const std::string& text);
int ofHexToInt(const std::string& text);

// The same, and `whole` tells whether the number was all of the text.
uint32_t stringToUInt(const std::string& text, bool* whole = nullptr);    // "-1" gives 0xFFFFFFFF
int32_t stringToInt(const std::string& text, bool* whole = nullptr);
bool stringToBool(const std::string& text, bool* whole = nullptr);    // a whole number other than 0

// Numbers between blanks, commas or semicolons. A missing one leaves its place unchanged.
void parseFloatPair(const std::string& text, float (&values)[2]);
void parseIntList(const std::string& text, int (&values)[4]);
