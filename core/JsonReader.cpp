/*
 * Turns JSON text into a tree of JsonNode in a single pass by recursive descent. One cursor, next,
 * moves toward end; readValue() picks a method by the character it finds there, and readChildren()
 * calls back into readValue() for each member. A broken value makes every level above it return
 * false as well, and the root may then be partly filled. Reading stops behind the first complete
 * value.
 */
#include "core/JsonReader.h"

#include "core/ReadNumber.h"
#include "core/Utf8.h"

#include <charconv>

namespace
{
// Each level of nesting costs stack, so this bounds the recursion.
constexpr int deepest = 200;

// Each operation returns false for a broken text.
class JsonReader
{
public:
    // The cursor points into the caller's text, which must outlive the reader.
    explicit JsonReader(std::string_view text) : next(text.data()), end(text.data() + text.size())
    {
        if (text.starts_with("\xEF\xBB\xBF"))    // some editors begin a file with it
            next += 3;
    }

    bool readValue(JsonNode& node, int depth = 0)
    {
        skipBlanks();
        if (next == end || depth > deepest)
            return false;

        switch (*next)
        {
        case '{':
            return readChildren(node, JsonObject, '}', depth);
        case '[':
            return readChildren(node, JsonArray, ']', depth);
        case '"':
            node.type = JsonString;
            return readText(node.text);
        case 't':
            node.type = JsonBool;
            node.flag = true;
            return readWord("true");
        case 'f':
            node.type = JsonBool;
            return readWord("false");
        // Sets no type, because a new node is JsonNull already.
        case 'n':
            return readWord("null");
        default:
            return readNumber(node);
        }
    }

private:
    const char* next;
    const char* end;

    void skipBlanks()
    {
        // '\t' to '\r' are the codes 9 to 13, so vertical tabs and form feeds count as blanks too.
        while (next != end && (*next == ' ' || (*next >= '\t' && *next <= '\r')))
            ++next;
    }

    // Takes the character, with blanks before it, when it comes next.
    bool take(char wanted)
    {
        skipBlanks();
        if (next == end || *next != wanted)
            return false;
        ++next;
        return true;
    }

    bool readWord(std::string_view word)
    {
        if (!std::string_view(next, end - next).starts_with(word))
            return false;
        next += word.size();
        return true;
    }

    bool readChildren(JsonNode& node, JsonType type, char close, int depth)
    {
        node.type = type;
        ++next;
        // At the end of the text take() fails, but so does the readName() or readValue() that
        // follows, so an unclosed list ends in false and not in an endless loop.
        while (!take(close))
        {
            auto child = std::make_unique<JsonNode>();
            if (type == JsonObject && !readName(child->name))
                return false;
            if (!readValue(*child, depth + 1))
                return false;
            node.children.push_back(std::move(child));
            // A separator is optional and may stand before the closing bracket: [1 2,3,] gives
            // three items.
            if (!take(','))
                take(';');
        }
        return true;
    }

    bool readName(std::string& name)
    {
        skipBlanks();
        // readText() steps over its first character unseen, so the quote has to be tested before
        // the call.
        return next != end && *next == '"' && readText(name) && (take(':') || take('='));
    }

    bool readText(std::string& text)
    {
        ++next;
        while (true)
        {
            // Runs without a quote or backslash are copied in one piece, and line breaks in them
            // are kept.
            const char* plain = next;
            while (next != end && *next != '"' && *next != '\\')
                ++next;
            text.append(plain, next);

            if (next == end)
                return false;
            if (*next++ == '"')
                return true;
            readEscape(text);
        }
    }

    void readEscape(std::string& text)
    {
        // At the end of the text nothing is taken; readText() then finds the end itself and
        // returns false.
        const char letter = next == end ? '\0' : *next++;
        switch (letter)
        {
        case '"':
        case '\\':
        case '/':
            text += letter;
            return;
        case 'b':
            text += '\b';
            return;
        case 'f':
            text += '\f';
            return;
        case 'n':
            text += '\n';
            return;
        case 'r':
            text += '\r';
            return;
        case 't':
            text += '\t';
            return;
        case 'u':
            if (readCharacter(text))
                return;
        }
        // An unknown escape stays as it was written. The backslash is added and the letter given
        // back, so readText() copies it as plain text: \d remains \d.
        text += '\\';
        if (letter != '\0')
            --next;
    }

    bool readCharacter(std::string& text)
    {
        uint32_t character = 0;
        if (!readHex(character))
            return false;

        const char* after = next;
        uint32_t low = 0;
        const bool isPair =
            character >> 10 == 0xD800 >> 10 && readWord("\\u") && readHex(low) && low >> 10 == 0xDC00 >> 10;
        if (isPair)
            character = 0x10000 + ((character & 0x3FF) << 10 | (low & 0x3FF));
        else
            next = after;

        // The shift by 11 covers 0xD800 to 0xDFFF, so a lone half of either kind becomes U+FFFD. A
        // joined pair is at least 0x10000 and never matches.
        const bool isHalf = character >> 11 == 0xD800 >> 11;
        appendCharacter(text, isHalf ? 0xFFFD : character);
        return true;
    }

    bool readHex(uint32_t& value)
    {
        if (end - next < 4)
            return false;
        const auto [last, error] = std::from_chars(next, next + 4, value, 16);
        if (last != next + 4)
            return false;
        next = last;
        return true;
    }

    bool readNumber(JsonNode& node)
    {
        const std::string_view rest(next, end - next);
        // Letters such as those of "inf" are not in the set, so [-inf] leaves only "-", which is
        // no number.
        const std::string_view number = rest.substr(0, rest.find_first_not_of("0123456789+-.eE"));

        const auto [last, error] = std::from_chars(number.data(), number.data() + number.size(), node.integer);
        node.type = JsonInt;
        // "1.5" stops at the point and a number too large for int64_t reports an error; both are
        // tried again as a real, which must use up all the characters.
        if (number.empty() || last != number.data() + number.size() || error != std::errc())
        {
            node.type = JsonFloat;
            if (number.empty() || readReal(number, node.real) != number.size())
                return false;
        }
        next += number.size();
        return true;
    }
};
}

bool readJson(std::string_view text, JsonNode& root)
{
    return JsonReader(text).readValue(root);
}
