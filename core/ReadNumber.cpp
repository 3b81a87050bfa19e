/*
 * Reads numbers with std::from_chars, which skips no white space and takes no plus sign, so
 * readSign deals with both first and the sign is applied at the end. Values out of range are
 * clamped, and the length returned counts the white space and sign as well.
 */
#include "core/ReadNumber.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace
{
bool isSpace(char c)
{
    return c == ' ' || (c >= '\t' && c <= '\r');
}

bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

// The position after white space and a sign.
size_t readSign(std::string_view text, bool& negative)
{
    size_t position = 0;
    while (position < text.size() && isSpace(text[position]))
        ++position;

    negative = position < text.size() && text[position] == '-';
    if (negative || (position < text.size() && text[position] == '+'))
        ++position;
    return position;
}
}

size_t readInteger(std::string_view text, int64_t& value, int base)
{
    bool negative;
    size_t start = readSign(text, negative);
    // The prefix is skipped only when something follows it: a bare "0x" reads as 0 and takes one
    // character.
    if (base == 16 && text.size() > start + 2 && text[start] == '0' && (text[start + 1] | 0x20) == 'x')
        start += 2;

    uint64_t digits = 0;
    const auto [end, error] = std::from_chars(text.data() + start, text.data() + text.size(), digits, base);
    if (error == std::errc::invalid_argument)
        return 0;

    constexpr uint64_t largest = std::numeric_limits<int64_t>::max();
    // On overflow from_chars leaves `digits` at 0, so the limit is put in here. A negative number
    // stops at -9223372036854775807.
    if (error == std::errc::result_out_of_range || digits > largest)
        digits = largest;
    value = negative ? -static_cast<int64_t>(digits) : static_cast<int64_t>(digits);
    return end - text.data();
}

size_t readReal(std::string_view text, double& value)
{
    bool negative;
    const size_t start = readSign(text, negative);
    // Names such as "info" and "nan" are no numbers.
    const size_t digit = start + (start < text.size() && text[start] == '.');
    if (digit >= text.size() || !isDigit(text[digit]))
        return 0;

    double number = 0;
    const auto [end, error] = std::from_chars(text.data() + start, text.data() + text.size(), number);
    if (error == std::errc::result_out_of_range)
    {
        const std::string_view digits = text.substr(start, end - text.data() - start);
        // from_chars reports too large and too small with the same error, so the spelling decides:
        // "1e-400" gives 0, "1e400" the largest double.
        const bool tiny = digits.find("e-") != digits.npos || digits.find("E-") != digits.npos || digits[0] == '0';
        number = tiny ? 0 : std::numeric_limits<double>::max();
    }
    value = negative ? -number : number;
    return end - text.data();
}

int64_t truncateReal(double value)
{
    constexpr double limit = 9223372036854775808.0;
    if (std::isnan(value))
        return 0;
    // Casting a double that doesn't fit is undefined, so the limits are tested first. 2^63 is one
    // too many, while -2^63 fits and is cast.
    if (value >= limit)
        return std::numeric_limits<int64_t>::max();
    return value < -limit ? std::numeric_limits<int64_t>::min() : static_cast<int64_t>(value);
}
