/*
 * Parses each input as XML, limits the depth of an accepted document and parses its written form
 * again.
 */
#include "core/Log.h"
#include "core/Xml.h"
#include "fuzz/Fuzz.h"

static int depth(const TiXmlNode& node)
{
    int deepest = 0;
    for (const TiXmlNode* child = node.FirstChild(); child; child = child->NextSibling())
        deepest = std::max(deepest, depth(*child));
    // A node without children counts as 1, so a document with one empty element is 2 deep.
    return deepest + 1;
}

void readText(const std::string& text)
{
    setLogLevel(OF_FATAL_ERROR);
    TiXmlDocument document;
    if (!parseXmlDocument(document, text, "fuzz"))
        return;

    require(depth(document) <= 302);
    TiXmlDocument copy;
    parseXmlDocument(copy, xmlToText(document), "copy");
}
