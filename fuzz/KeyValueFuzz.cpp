/*
 * Requires that what a map writes stays the same after being read and written again.
 */
#include "core/KeyValueMap.h"
#include "fuzz/Fuzz.h"

void readText(const std::string& text)
{
    const std::string written = KeyValueMap(text).toString();
    require(KeyValueMap(written).toString() == written);
}
