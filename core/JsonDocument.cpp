/*
 * Gives access to a tree of JSON nodes through light references. The document owns the nodes; a
 * JsonNodeRef merely points to one and must not outlive it. A reference may be empty, and reading
 * from it yields null, empty or fallback values, so lookups can be chained without checks in
 * between. A text that can't be read leaves the document without a root, which behaves the same
 * way.
 */
#include "core/JsonDocument.h"

#include "core/JsonReader.h"
#include "core/JsonWriter.h"
#include "core/ReadNumber.h"
#include "core/Strings.h"

#include <algorithm>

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
    // Static, because the method returns a reference that must stay valid.
    static const std::string none;
    return node ? node->name : none;
}

JsonNodeRef JsonNodeRef::child(const std::string& name) const
{
    if (type() != JsonObject)
        return {};
    // A linear search; of several children with the same name, the first is found.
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

// The fallback serves for missing nodes, objects and arrays. A JSON null that is present gives
// "null" instead.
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
    // Only numbers count: a string such as "5" gives the fallback.
    return type() == JsonFloat ? truncateReal(node->real) : fallback;
}

bool JsonNodeRef::asBool() const
{
    return type() == JsonBool && node->flag;
}

// Returns the child of that name whatever its type, so the type matters only for a new one. An
// empty name skips the search and adds an element each time, as arrays need. On an empty reference
// it creates nothing.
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
    // The node has its own allocation, so references to it stay valid while the list of children
    // grows.
    return node->children.emplace_back(std::move(created)).get();
}

// The setters change a value but never its type: on a node of another type, or an empty reference,
// they do nothing.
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
    return node ? writeJson(*node, indent) : "";
}

// An empty text is read as "{}" and so gives a root, unlike a broken one.
JsonDocument::JsonDocument(const std::string& text) : rootNode(std::make_unique<JsonNode>())
{
    if (!readJson(text.empty() ? "{}" : std::string_view(text), *rootNode))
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
    // Also true for a broken text and for a root that is a plain value, as neither has children.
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
