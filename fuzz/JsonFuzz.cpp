/*
 * Requires that the JSON written from an input comes out the same when it is parsed and written
 * again.
 */
#include "core/JsonDocument.h"
#include "fuzz/Fuzz.h"

void readText(const std::string& text)
{
    const JsonDocument document(text);
    const std::string written = document.toString();
    if (document.root())
        require(JsonDocument(written).toString() == written);
    document.toString("  ");
}
