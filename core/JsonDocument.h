#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

enum JsonType
{
    JsonNull = 0,
    JsonObject,
    JsonArray,
    JsonString,
    JsonInt,
    JsonFloat,
    JsonBool
};

// The value may be written directly: the field that belongs to the type.
struct JsonNode
{
    JsonType type = JsonNull;
    std::string name, text;
    int64_t integer = 0;
    double real = 0;
    bool flag = false;
    std::vector<std::unique_ptr<JsonNode>> children;    // in the order of the text; names may repeat
};

// A link to a node of a document. A missing node is a null reference, which answers every lookup with a null reference,
// so a path into a document needs no tests on the way.
class JsonNodeRef
{
public:
    JsonNodeRef(JsonNode* node = nullptr) : node(node) {}
    explicit operator bool() const { return node != nullptr; }
    JsonNode* operator->() const { return node; }

    JsonType type() const;
    bool isArray() const;
    const std::string& name() const;

    JsonNodeRef child(const std::string& name) const;    // the first member of the name
    JsonNodeRef at(int index) const;                     // an item of an array
    int childCount() const;
    std::vector<JsonNodeRef> children() const;

    // Any plain value as text; the fallback for an object, an array or a missing node.
    std::string asString() const;
    std::string asStringOr(const std::string& fallback) const;
    int64_t asInt() const;
    int64_t asIntOr(int64_t fallback) const;    // the fallback for all but numbers
    bool asBool() const;                        // "true" as a text is not true

    // An empty name appends an item to an array.
    JsonNodeRef getOrCreateChild(const std::string& name, JsonType type) const;

    // They change only a node of their type.
    void setString(const std::string& text) const;
    void setInt(int64_t value) const;
    void setFloat(double value) const;
    void setBool(bool value) const;

    std::string write(const std::string& indent = "  ") const;

private:
    JsonNode* node;
};

// Reads leniently: "," and ";" between members may be missing or too many, "=" may stand for ":", and text behind the
// root value is ignored.
class JsonDocument
{
public:
    explicit JsonDocument(const std::string& text = "");    // "" counts as "{}"; a broken text gives no root
    JsonDocument(const JsonDocument&) = delete;
    JsonDocument& operator=(const JsonDocument&) = delete;
    ~JsonDocument();

    JsonNodeRef root() const;
    JsonNodeRef child(const std::string& name) const;
    JsonNodeRef getOrCreateChild(const std::string& name, JsonType type);
    bool isEmpty() const;                                          // no root, or one without children
    std::string toString(const std::string& indent = "") const;    // all on one line without an indent

private:
    std::unique_ptr<JsonNode> rootNode;
};

void deleteJsonDocument(JsonDocument* document);    // one made with new
