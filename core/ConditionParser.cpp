/*
 * Decides whether a written condition such as $a >= 3 * !(b = c) holds, working out the result
 * while reading, with no tree in between. Each parseExpression makes a fresh reader, whose methods
 * call one another along the grammar and all take their text from the front of the same view.
 * Malformed text throws from whatever depth it is found at and comes out as false.
 */
#include "core/ConditionParser.h"

#include "core/ReadNumber.h"

#include <stdexcept>
#include <string_view>

namespace
{
class ParserException : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

// any = all { "|" all }
// all = term { "*" term }
// term = "!" term | "(" any ")" | token operator token
class ConditionReader
{
public:
    ConditionReader(std::string_view rest, SymbolResolver* resolver) : rest(rest), resolver(resolver) {}

    bool readWhole()
    {
        const bool result = readAny();
        // Blanks at the end are gone by now, since a take that finds nothing removes them too.
        if (!rest.empty())
            throw ParserException("text behind the condition");
        return result;
    }

private:
    static constexpr int deepest = 200;

    std::string_view rest;
    SymbolResolver* resolver;
    int depth = 0;

    // Takes the text when it comes next, and the blanks behind it.
    bool take(std::string_view wanted)
    {
        skipBlanks();
        if (!rest.starts_with(wanted))
            return false;
        rest.remove_prefix(wanted.size());
        skipBlanks();
        return true;
    }

    void skipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n"), rest.size())); }

    // Every part is read, also when the result is settled before: what stands behind may be malformed.
    bool readAny()
    {
        bool result = readAll();
        while (take("|"))
            result = readAll() || result;
        return result;
    }

    bool readAll()
    {
        bool result = readTerm();
        // The call stands first; behind a false result, && would skip it and leave its text
        // unread.
        while (take("*"))
            result = readTerm() && result;
        return result;
    }

    bool readTerm()
    {
        // Bounds the recursion, so a long run of "!" or "(" ends in an exception and not in a
        // stack overflow.
        if (++depth > deepest)
            throw ParserException("too deep");

        bool result;
        // Negates the next term alone: !a=b*c=d turns a=b round and leaves c=d as it is.
        if (take("!"))
            result = !readTerm();
        else if (take("("))
        {
            result = readAny();
            if (!take(")"))
                throw ParserException("\")\" is missing");
        }
        else
            result = readComparison();

        --depth;
        return result;
    }

    bool readComparison()
    {
        const std::string left = readToken();
        // Longer operators are tried before their own beginnings: were "=" taken first, "==" would
        // leave a second "=" where a value must come. The same holds for ">=" and "<=".
        if (take("==") || take("="))
            return left == readToken();
        if (take("!="))
            return left != readToken();
        if (take("!~"))
            return left.find(readToken()) == std::string::npos;
        if (take("~"))
            return left.find(readToken()) != std::string::npos;
        if (take(">="))
            return compare(left, readToken()) >= 0;
        if (take("<="))
            return compare(left, readToken()) <= 0;
        if (take(">"))
            return compare(left, readToken()) > 0;
        if (take("<"))
            return compare(left, readToken()) < 0;
        throw ParserException("an operator is missing");
    }

    // As numbers when both are wholly numbers.
    static int compare(const std::string& left, const std::string& right)
    {
        // So 10 is greater than 9, but comes before 9a, as that pair is compared as text.
        double a, b;
        if (!left.empty() && readReal(left, a) == left.size() && !right.empty() && readReal(right, b) == right.size())
            return (a > b) - (a < b);
        return left.compare(right);
    }

    std::string readToken()
    {
        skipBlanks();
        if (rest.starts_with('"'))
        {
            const size_t closing = rest.find('"', 1);
            if (closing == rest.npos)
                throw ParserException("a quote is missing");
            // Quoted text is taken as it stands, so "$a" in quotes does not reach the resolver.
            // Quotes are also the only way to write an empty value.
            const std::string text(rest.substr(1, closing - 1));
            rest.remove_prefix(closing + 1);
            return text;
        }

        const size_t length = std::min(rest.find_first_of(" \t\r\n()*|!=<>~\""), rest.size());
        if (length == 0)
            throw ParserException("a value is missing");
        const std::string token(rest.substr(0, length));
        rest.remove_prefix(length);
        return resolver && token[0] == '$' ? resolver->resolve(token) : token;
    }
};
}

ConditionParser::ConditionParser(const std::string& expression, SymbolResolver* resolver)
    : expression(expression), resolver(resolver)
{
}

bool ConditionParser::parseExpression()
{
    try
    {
        return ConditionReader(expression, resolver).readWhole();
    }
    catch (const ParserException&)
    {
        // A condition that cannot be read counts as not met, even one that begins with "!".
        return false;
    }
}
