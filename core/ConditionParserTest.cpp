/*
 * Runs the parser over a table of expressions and their expected answers, from comparisons,
 * precedence and brackets to malformed input, and then over nesting far too deep to follow.
 */
#include "core/ConditionParser.h"

#include <gtest/gtest.h>

namespace
{
// A name it does not know gives an empty text, which is what the row with "$unknown" compares
// with.
struct Symbols : SymbolResolver
{
    std::string resolve(const std::string& symbol) override { return symbol == "$platform" ? "win32" : ""; }
};
}

TEST(ConditionParser, evaluatesExpressions)
{
    const struct
    {
        const char* expression;
        bool holds;
    } cases[] = {
        {"a==a", true},
        {"a = b", false},
        {"a != b", true},
        {"1 == 1.0", false},    // equality compares texts
        {"9 < 10", true},
        {"9a < 10", false},    // as texts
        {"-1.5 >= -1.5", true},
        {"banner ~ ann", true},
        {"banner !~ ann", false},
        {"!a==a | b==b", true},
        {"a==b * b==b | c==c", true},    // "*" binds more tightly
        {"a==b * (b==b | c==c)", false},
        {"!(a==b | b==c)*\"x y\" == \"x y\"", true},
        {"$platform==win32", true},
        {"$unknown == \"\"", true},

        {"", false},
        {"a", false},
        {"a==", false},
        {"==a", false},
        {"a==a |", false},
        {"a==a b", false},
        {"a==a)", false},
        {"(a==a", false},
        {"\"a == a", false},
    };

    Symbols symbols;
    for (const auto& [expression, holds] : cases)
        EXPECT_EQ(ConditionParser(expression, &symbols).parseExpression(), holds) << expression;
}

TEST(ConditionParser, refusesDeepNesting)
{
    EXPECT_FALSE(ConditionParser(std::string(1000000, '(')).parseExpression());
    // A million is an even number of negations, so followed to its end this would be true; false
    // shows that the depth itself is refused.
    EXPECT_FALSE(ConditionParser(std::string(1000000, '!').append("a==a")).parseExpression());
}
