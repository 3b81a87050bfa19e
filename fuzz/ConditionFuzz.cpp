/*
 * Parses each input as a condition and ignores the result: the parser just has to survive.
 */
#include "core/ConditionParser.h"
#include "fuzz/Fuzz.h"

void readText(const std::string& text)
{
    ConditionParser(text).parseExpression();
}
