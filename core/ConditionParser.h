#pragma once

#include <string>

// Answers the names beginning with "$" in an expression.
class SymbolResolver
{
public:
    virtual ~SymbolResolver() = default;
    virtual std::string resolve(const std::string& symbol) = 0;
};

// Conditions in layout files, such as "$platform == WIN32 * !($level < 5 | $kids = 1)": "*" is and, "|" is or. "~" asks
// whether the left text contains the right one.
class ConditionParser
{
public:
    explicit ConditionParser(const std::string& expression, SymbolResolver* resolver = nullptr);
    bool parseExpression();    // a malformed expression is false

private:
    std::string expression;
    SymbolResolver* resolver;
};
