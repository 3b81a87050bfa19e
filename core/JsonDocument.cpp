#include "core/JsonDocument.h"

#include "core/ReadNumber.h"
#include "core/Strings.h"
#include "core/Utf8.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace
{
constexpr int deepest = 200;

// Reads what people and servers write, not only strict JSON. Each operation returns false for a broken text.
class JsonReader
{
public:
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
        while (!take(close))
        {
            auto child = std::make_unique<JsonNode>();
            if (type == JsonObject && !readName(child->name))
                return false;
            if (!readValue(*child, depth + 1))
                return false;
            node.children.push_back(std::move(child));
            if (!take(','))
                take(';');
        }
        return true;
    }

    bool readName(std::string& name)
    {
        skipBlanks();
        return next != end && *next == '"' && readText(name) && (take(':') || take('='));
    }

    bool readText(std::string& text)
    {
        ++next;
        while (true)
        {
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
        const std::string_view number = rest.substr(0, rest.find_first_not_of("0123456789+-.eE"));

        const auto [last, error] = std::from_chars(number.data(), number.data() + number.size(), node.integer);
        node.type = JsonInt;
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

class JsonWriter
{
public:
    explicit JsonWriter(const std::string& indent) : indent(indent) {}

    std::string write(const JsonNode& node)
    {
        writeValue(node);
        return std::move(result);
    }

private:
    const std::string& indent;
    std::string result;
    int depth = 0;

    void writeValue(const JsonNode& node)
    {
        switch (node.type)
        {
        case JsonObject:
            writeChildren(node, '{', '}');
            break;
        case JsonArray:
            writeChildren(node, '[', ']');
            break;
        case JsonString:
            writeText(node.text);
            break;
        case JsonInt:
            result += std::to_string(node.integer);
            break;
        case JsonFloat:
            result += std::isfinite(node.real) ? formatString("%f", node.real) : "null";
            break;
        case JsonBool:
            result += node.flag ? "true" : "false";
            break;
        default:
            result += "null";
        }
    }

    void writeChildren(const JsonNode& node, char open, char close)
    {
        result += open;
        ++depth;
        for (const auto& child : node.children)
        {
            if (child != node.children.front())
                result += ',';
            startLine();
            if (node.type == JsonObject)
            {
                writeText(child->name);
                result += indent.empty() ? ":" : ": ";
            }
            writeValue(*child);
        }
        --depth;
        if (!node.children.empty())
            startLine();
        result += close;
    }

    void startLine()
    {
        if (indent.empty())
            return;
        result += '\n';
        for (int i = 0; i < depth; ++i)
            result += indent;
    }

    void writeText(const std::string& text)
    {
        result += '"';
        for (const char c : text)
        {
            switch (c)
            {
            case '"':
                result += "\\\"";
                break;
            case '\\':
                result += "\\\\";
                break;
            case '\n':
                result += "\\n";
                break;
            case '\r':
                result += "\\r";
                break;
            case '\t':
                result += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20)
                    result += formatString("\\u%04x", c);
                else
                    result += c;
            }
        }
        result += '"';
    }
};
}

JsonType JsonNodeRef::type() const
{
    return node ? node->type : JsonNull;
}

bool JsonNodeRef::isArray() const
{
    return type() == JsonArray;
}

const std::string& JsonNodeRef::name() const
{
    static const std::string none;
    return node ? node->name : none;
}

JsonNodeRef JsonNodeRef::child(const std::string& name) const
{
    if (type() != JsonObject)
        return {};
    const auto found = std::find_if(node->children.begin(), node->children.end(),
                                    [&](const auto& child) { return child->name == name; });
    return found == node->children.end() ? nullptr : found->get();
}

JsonNodeRef JsonNodeRef::at(int index) const
{
    return isArray() && index >= 0 && index < childCount() ? node->children[index].get() : nullptr;
}

int JsonNodeRef::childCount() const
{
    return node ? static_cast<int>(node->children.size()) : 0;
}

std::vector<JsonNodeRef> JsonNodeRef::children() const
{
    std::vector<JsonNodeRef> result;
    result.reserve(childCount());
    for (int i = 0; i < childCount(); ++i)
        result.push_back(node->children[i].get());
    return result;
}

std::string JsonNodeRef::asString() const
{
    return asStringOr("");
}

std::string JsonNodeRef::asStringOr(const std::string& fallback) const
{
    if (!node)
        return fallback;
    switch (node->type)
    {
    case JsonString:
        return node->text;
    case JsonInt:
        return std::to_string(node->integer);
    case JsonFloat:
        return formatString("%.7g", node->real);
    case JsonBool:
        return node->flag ? "true" : "false";
    case JsonNull:
        return "null";
    default:
        return fallback;
    }
}

int64_t JsonNodeRef::asInt() const
{
    return asIntOr(0);
}

int64_t JsonNodeRef::asIntOr(int64_t fallback) const
{
    if (type() == JsonInt)
        return node->integer;
    return type() == JsonFloat ? truncateReal(node->real) : fallback;
}

bool JsonNodeRef::asBool() const
{
    return type() == JsonBool && node->flag;
}

JsonNodeRef JsonNodeRef::getOrCreateChild(const std::string& name, JsonType type) const
{
    if (!node)
        return {};
    if (!name.empty())
    {
        if (const JsonNodeRef present = child(name))
            return present;
    }

    if (node->type != JsonObject && node->type != JsonArray)
        node->type = name.empty() ? JsonArray : JsonObject;    // a plain value could not keep the child
    auto created = std::make_unique<JsonNode>();
    created->type = type;
    created->name = name;
    return node->children.emplace_back(std::move(created)).get();
}

void JsonNodeRef::setString(const std::string& text) const
{
    if (type() == JsonString)
        node->text = text;
}

void JsonNodeRef::setInt(int64_t value) const
{
    if (type() == JsonInt)
        node->integer = value;
}

void JsonNodeRef::setFloat(double value) const
{
    if (type() == JsonFloat)
        node->real = value;
}

void JsonNodeRef::setBool(bool value) const
{
    if (type() == JsonBool)
        node->flag = value;
}

std::string JsonNodeRef::write(const std::string& indent) const
{
    return node ? JsonWriter(indent).write(*node) : "";
}

JsonDocument::JsonDocument(const std::string& text) : rootNode(std::make_unique<JsonNode>())
{
    if (!JsonReader(text.empty() ? "{}" : std::string_view(text)).readValue(*rootNode))
        rootNode.reset();
}

JsonDocument::~JsonDocument() = default;

JsonNodeRef JsonDocument::root() const
{
    return rootNode.get();
}

JsonNodeRef JsonDocument::child(const std::string& name) const
{
    return root().child(name);
}

JsonNodeRef JsonDocument::getOrCreateChild(const std::string& name, JsonType type)
{
    if (!rootNode)
    {
        rootNode = std::make_unique<JsonNode>();    // a document that begins anew after a broken text
        rootNode->type = JsonObject;
    }
    return root().getOrCreateChild(name, type);
}

bool JsonDocument::isEmpty() const
{
    return root().childCount() == 0;
}

std::string JsonDocument::toString(const std::string& indent) const
{
    return root().write(indent);
}

void deleteJsonDocument(JsonDocument* document)
{
    delete document;
}
