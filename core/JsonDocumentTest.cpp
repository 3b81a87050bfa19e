/*
 * Pins down what the JSON classes accept, refuse and write, by sending texts and built trees
 * through JsonDocument and comparing the results. The reading cases go through toString() without
 * an indent, so each expected text is the one-line form, and an empty string there means that the
 * text was refused. The tests share no state.
 */
#include "core/JsonDocument.h"

#include <gtest/gtest.h>

TEST(JsonDocument, readsWhatPeopleAndServersWrite)
{
    // -2.5e1 comes back as -25.000000 because a real is written with six decimals, and
    // 9223372036854775808, one more than int64_t can hold, is read as a real.
    const struct
    {
        const char* text;
        const char* written;
    } cases[] = {
        {"", "{}"},
        {"\xEF\xBB\xBF[1]", "[1]"},
        {R"( {"a": 1, "b": [true, false, null, -2.5e1]} trailing text)", R"({"a":1,"b":[true,false,null,-25.000000]})"},
        {R"({"a"="x";"a"="y";"b"=[1 2,3,];})", R"({"a":"x","a":"y","b":[1,2,3]})"},    // nothing merged or dropped
        {R"(["\u00e4\ud83d\ude00\/\d\ud83d."])", "[\"ä😀/\\\\d\xEF\xBF\xBD.\"]"},
        {"[9223372036854775807, 9223372036854775808]", "[9223372036854775807,9223372036854775808.000000]"},
        {R"({"a":1)", ""},
        {R"({"a" 1})", ""},
        {R"({a:1})", ""},
        {R"(["\")", ""},
        {"[1}", ""},
        {"[-inf]", ""},
        {"<html>", ""},
    };

    for (const auto& [text, written] : cases)
        EXPECT_EQ(JsonDocument(text).toString(), written) << text;
}

TEST(JsonDocument, refusesTextsThatNestTooDeeply)
{
    const auto nested = [](int depth) { return std::string(depth, '[') + std::string(depth, ']'); };

    // The root has depth 0 and depth 200 is still read, so the limit lies between 201 nested
    // arrays and 202.
    EXPECT_TRUE(JsonDocument(nested(200)).root());
    EXPECT_FALSE(JsonDocument(nested(202)).root());
    // Must be refused on the way down, before the recursion uses up the stack.
    EXPECT_FALSE(JsonDocument(std::string(1000000, '[')).root());
}

TEST(JsonDocument, readsBackWhatItWrites)
{
    const std::string message = "a \"quoted\" \\ back\nslash\x01 ä";
    JsonDocument document;
    document.getOrCreateChild("message", JsonString).setString(message);
    const JsonNodeRef list = document.getOrCreateChild("list", JsonArray);
    list.getOrCreateChild("", JsonInt).setInt(-3);
    list.getOrCreateChild("", JsonObject).getOrCreateChild("half", JsonFloat).setFloat(0.5);
    document.getOrCreateChild("flag", JsonBool).setBool(true);

    for (const char* indent : {"", "  "})
    {
        // Both layouts must give the same tree, as blanks between the parts carry no meaning.
        const JsonDocument copy(document.toString(indent));
        EXPECT_EQ(copy.child("message").asString(), message);
        EXPECT_EQ(copy.child("list").at(0).asInt(), -3);
        EXPECT_EQ(copy.child("list").at(1).child("half").asString(), "0.5");
        EXPECT_TRUE(copy.child("flag").asBool());
    }
}

TEST(JsonDocument, missingNodesAnswerWithNothing)
{
    const JsonDocument document(R"({"list": [1.9], "text": "5"})");
    // The list has one item, so at(1) is already a null reference and the steps behind it start
    // from nothing.
    const JsonNodeRef missing = document.child("list").at(1).child("a").at(0);

    EXPECT_FALSE(missing);
    EXPECT_EQ(missing.asStringOr("none"), "none");
    EXPECT_EQ(missing.getOrCreateChild("a", JsonInt).childCount(), 0);
    // A real is cut toward zero: 1.9 gives 1.
    EXPECT_EQ(document.child("list").at(0).asInt(), 1);
    EXPECT_EQ(document.child("text").asIntOr(7), 7);
    EXPECT_FALSE(document.child("text").asBool());
}
