/*
 * Writes a tree of JsonNode as JSON text, adding to one string by recursion. writeValue() picks
 * the form by type; objects and arrays go through writeChildren(), which calls writeValue() for
 * each child and keeps depth in step with the nesting, so that startLine() can indent. An empty
 * indent turns off the line breaks and the blank behind a colon.
 */
#include "core/JsonWriter.h"

#include "core/Strings.h"

#include <cmath>

namespace
{
class JsonWriter
{
public:
    explicit JsonWriter(const std::string& indent) : indent(indent) {}

    std::string write(const JsonNode& node)
    {
        writeValue(node);
        // Moves the text out of the member, so a writer is good for one call.
        return std::move(result);
    }

private:
    // Only a reference, so the caller's string must outlive the writer.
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
            // JSON has no form for infinity or NaN. Other reals get six decimals, so 0.0000001 is
            // written as 0.000000.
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
            // Compares pointers, not contents, so a child equal to the first one still gets its
            // comma.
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
        // Lowered before the last line starts, so the closing bracket lines up with the line that
        // opened it. Without children both brackets stay together, as in {}.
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

std::string writeJson(const JsonNode& node, const std::string& indent)
{
    return JsonWriter(indent).write(node);
}
