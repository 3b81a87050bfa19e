/*
 * A printf of its own that takes typed arguments, so a placeholder that doesn't fit its argument
 * leads to a conversion rather than undefined behaviour. The write loop copies plain text,
 * rebuilds the options after each "%" in a checked form, and hands the next argument to
 * writeArgument. That converts it to what the letter asks for and lets snprintf do the layout. The
 * unread part of the format and the growing result are shared by all steps, so one Formatter
 * writes one text.
 */
#include "core/ReadNumber.h"
#include "core/Strings.h"

#include <algorithm>
#include <cstdio>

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
                // In "100% of" the space is taken as a flag and "o" is no known letter, so "% " is
                // written back and the loop goes on with "of". A "%" at the very end is kept in
                // the same way.
                result += options;    // no placeholder: the text as it stands
                continue;
            }

            const char letter = rest.front();
            rest.remove_prefix(1);
            // "%%" uses up no argument. A placeholder for which no argument is left writes
            // nothing, and surplus arguments are ignored.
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

    // A view into the caller's format, which must outlive the Formatter.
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
        // Length letters are dropped, since writeArgument widens integers to 64 bits and adds "ll"
        // itself.
        rest.remove_prefix(std::min(rest.find_first_not_of("hljztL"), rest.size()));
        return options;
    }

    // Reads digits and limits them to widest: "99999" becomes "1000". Without digits it gives "",
    // so "%.f" keeps its bare point, which printf reads as precision 0.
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
            // The short way also keeps null characters within the text; through c_str it would end
            // at the first.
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
            // An unsigned argument stays unsigned even under %d, so a large value doesn't turn
            // negative.
            print(options + (isUnsigned ? "llu" : "lld"), asInteger(argument));
            break;
        default:
            // Cuts a sign-extended value back to the width of its argument: -1 with 32 bits is
            // shifted by 32 and prints as ffffffff under %x, not as sixteen digits. The bits must
            // be from 1 to 64, as a shift by 64 is undefined.
            print(options + "ll" + letter, asInteger(argument) & (~uint64_t(0) >> (64 - argument.bits)));
        }
    }

    static std::string asText(const FormatArgument& argument)
    {
        if (argument.kind == FormatArgument::Text)
            return std::string(argument.text);
        // Goes through the formatter once more with a letter that suits the kind, so it can't come
        // back here.
        return formatString(argument.kind == FormatArgument::Real ? "%g" : "%d", argument);
    }

    static std::string asCharacter(const FormatArgument& argument)
    {
        // One byte at most; an empty text gives nothing.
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

    // Measures first, then writes straight into the result. The value's type must match the
    // placeholder, as snprintf can't check it. The extra character makes room for the closing
    // null, which is taken off again.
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
        // Starts at this number, so commas in the text before it stay.
        std::replace(result.begin() + start, result.end(), ',', '.');    // a library may have set the player's locale
    }
};

std::string formatArguments(const std::string& format, std::initializer_list<FormatArgument> arguments)
{
    return Formatter(format).write(arguments.begin(), arguments.end());
}
