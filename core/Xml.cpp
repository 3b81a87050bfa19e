/*
 * Reads and writes TinyXML trees for settings and saves. The readers look up an attribute or a
 * text and turn to the fallback where nothing usable stands. Parsing goes through parseSoundPart,
 * which hands TinyXML only as much as checkXml allows. loadXmlDocument and parseXmlDocument make
 * do with such a part, while parseSavedXml demands a whole text with the right root. Saves are
 * written and read through SaveQueue.
 */
#include "core/Xml.h"

#include "core/Device.h"
#include "core/Log.h"
#include "core/Random.h"
#include "core/ReadNumber.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "core/Utf8.h"
#include "core/XmlChecker.h"

#include <algorithm>
#include <utility>

namespace
{
const std::string* findAttribute(const TiXmlElement* element, const std::string& name)
{
    // The pointer leads into the element, so it holds only as long as the attribute does.
    return element && !name.empty() ? element->Attribute(name) : nullptr;
}

// Reads what stands before the first fault, and returns whether there is none.
bool parseSoundPart(TiXmlDocument& document, std::string text, const std::string& source)
{
    // Parse adds to the nodes that are there, so those of an earlier try have to go.
    document.Clear();
    const std::size_t length = text.find('\0');    // TinyXML ends there
    text.resize(std::min(length, text.size()));
    if (text.starts_with("\xEF\xBB\xBF"))
        text.erase(0, 3);    // editors put this mark in front of UTF-8

    // A wrong encoding alone doesn't make the result false: the text is then read as
    // TIXML_ENCODING_LEGACY. parseSavedXml refuses it beforehand.
    const bool isWellEncoded = isUtf8(text);
    if (!isWellEncoded)
        ofLog(OF_WARNING, "%s: the text is not UTF-8", source);

    const XmlSoundness soundness = checkXml(text, source);
    // A text cut at a null character isn't whole, even if the rest is faultless.
    const bool isSound = length == std::string::npos && soundness.isWhole;
    text.resize(soundness.safeLength);
    document.Parse(text.c_str(), nullptr, isWellEncoded ? TIXML_ENCODING_UTF8 : TIXML_ENCODING_LEGACY);
    if (!document.RootElement())
        ofLog(OF_WARNING, "%s: there is no root element", source);
    return isSound && document.RootElement();
}
}

std::string getXmlAttribute(const TiXmlElement* element, const std::string& name, const std::string& fallback)
{
    const std::string* text = findAttribute(element, name);
    return text ? *text : fallback;
}

int getXmlAttributeInt(const TiXmlElement* element, const std::string& name, int fallback)
{
    const std::string* text = findAttribute(element, name);
    int64_t value;
    // readInteger only tells whether a number is there; ofToInt reads it again for the clamp, so
    // "5000000000" gives 2147483647 and not the fallback.
    return text && readInteger(*text, value) ? ofToInt(*text) : fallback;
}

bool getXmlAttributeBool(const TiXmlElement* element, const std::string& name, bool fallback)
{
    const std::string* text = findAttribute(element, name);
    // Any other text that is present, such as "yes" or "TRUE", gives false and not the fallback.
    return text ? *text == "1" || *text == "true" : fallback;
}

float getXmlAttributeFloat(const TiXmlElement* element, const std::string& name, float fallback)
{
    const std::string* text = findAttribute(element, name);
    double value;
    return text && readReal(*text, value) ? ofToFloat(*text) : fallback;
}

float getXmlAttributeFloatRange(const TiXmlElement* element, const std::string& name, float fallback)
{
    const std::vector<std::string> numbers = splitString(getXmlAttribute(element, name), " ,", true);
    double value;
    // Only the first piece has to be a number. In "2 x" the second one reads as 0, and further
    // pieces are ignored.
    if (numbers.empty() || !readReal(numbers[0], value))
        return fallback;
    return numbers.size() == 1 ? ofToFloat(numbers[0]) : randomFloat(ofToFloat(numbers[0]), ofToFloat(numbers[1]));
}

uint32_t getXmlAttributeHex(const TiXmlElement* element, const std::string& name, uint32_t fallback)
{
    const std::string* text = findAttribute(element, name);
    int64_t value;
    // Unlike the decimal readers, this one wants the whole text to be a number: "FFpx" gives the
    // fallback.
    if (!text || text->empty() || readInteger(*text, value, 16) != text->size())
        return fallback;
    // A colour such as "FF8000FF" passes through a negative int and comes back with the same bits.
    return static_cast<uint32_t>(ofHexToInt(*text));
}

ofPoint getXmlAttributePoint(const TiXmlElement* element, const std::string& name, const ofPoint& fallback)
{
    // Each coordinate falls back on its own, so an element with only the "_x" attribute keeps
    // fallback.y.
    return {getXmlAttributeFloat(element, name + "_x", fallback.x),
            getXmlAttributeFloat(element, name + "_y", fallback.y), fallback.z};
}

ofPoint getXmlAttributePointList(const TiXmlElement* element, const std::string& name, const ofPoint& fallback)
{
    float values[2] = {fallback.x, fallback.y};
    // The fallback already stands in the values, and a missing number leaves it there: "7" changes
    // x alone.
    parseFloatPair(getXmlAttribute(element, name), values);
    return {values[0], values[1], fallback.z};
}

std::string getXmlText(const TiXmlElement* element, const std::string& fallback)
{
    // The text may stand behind a comment.
    for (const TiXmlNode* child = element ? element->FirstChild() : nullptr; child; child = child->NextSibling())
    {
        // The first text wins: "a<!--c-->b" gives "a". Child elements are passed over.
        if (child->ToText())
            return child->ValueStr();
    }
    return fallback;
}

int getXmlTextInt(const TiXmlElement* element, int fallback)
{
    const std::string text = getXmlText(element);
    int64_t value;
    return readInteger(text, value) ? ofToInt(text) : fallback;
}

int64_t getXmlTextTime(const TiXmlElement* element)
{
    int64_t seconds = 0;
    // All 64 bits are kept, as seconds since 1970 outgrow a 32-bit int in 2038.
    readInteger(getXmlText(element), seconds);
    return seconds;
}

TiXmlElement* addXmlElement(TiXmlNode* parent, const std::string& name)
{
    if (!parent || name.empty())
        return nullptr;
    // The parent takes ownership of the new element, so callers must not delete it, and the
    // pointer ends with the parent.
    return parent->LinkEndChild(new TiXmlElement(name))->ToElement();
}

TiXmlElement* addXmlText(TiXmlElement* element, const std::string& text)
{
    // An empty text adds no node, so getXmlText will later give its fallback for this element.
    if (element && !text.empty())
        element->LinkEndChild(new TiXmlText(text));
    return element;
}

TiXmlElement* addXmlTextInt(TiXmlElement* element, int64_t value)
{
    return addXmlText(element, std::to_string(value));
}

bool loadXmlDocument(TiXmlDocument& document, const std::string& path)
{
    std::string text;
    // On this return and the next one the document keeps its former content, since parsing hasn't
    // begun.
    if (path.empty())
        return false;
    if (!Device::instance()->readFile(path, text))
    {
        ofLog(OF_WARNING, "%s: the file is missing", path);
        return false;
    }
    return parseXmlDocument(document, std::move(text), path);
}

bool parseXmlDocument(TiXmlDocument& document, std::string text, const std::string& source)
{
    // The result is left aside on purpose: a part with a root element is enough here.
    parseSoundPart(document, std::move(text), source);
    return document.RootElement() != nullptr;
}

bool parseSavedXml(TiXmlDocument& document, const std::string& text, const std::string& rootName)
{
    // The order matters: damaged bytes are refused before the document is touched, and the root is
    // known to exist before its name is read.
    return isPlainText(text) && parseSoundPart(document, text, rootName) &&
           document.RootElement()->ValueStr() == rootName;
}

bool loadSavedXml(TiXmlDocument& document, const std::string& path, const std::string& rootName)
{
    // The check also fills the document. When it refuses a file and runs again for the one before
    // it, parseSoundPart clears what the first try left.
    return SaveQueue::instance().read(path,
                                      [&](const std::string& text) { return parseSavedXml(document, text, rootName); });
}

std::string xmlToText(const TiXmlNode& node)
{
    TiXmlPrinter printer;
    printer.SetIndent("\t");
    node.Accept(&printer);
    return printer.Str();
}

std::vector<const TiXmlElement*> getXmlChildren(const TiXmlNode* parent, const std::string& name)
{
    std::vector<const TiXmlElement*> children;
    // Only direct children are visited. The pointers belong to the tree and end with it.
    const TiXmlElement* child = parent ? parent->FirstChildElement() : nullptr;
    for (; child; child = child->NextSiblingElement())
        if (name.empty() || child->ValueStr() == name)
            children.push_back(child);
    return children;
}

void readXmlEvents(const TiXmlElement* element, std::vector<std::unique_ptr<JEvent>>& events, EventPointer sender)
{
    if (!element)
        return;
    // New events go behind those already in the list. One without an id gets an empty name.
    for (auto* event : getXmlChildren(element, "Event"))
        events.push_back(std::make_unique<JEvent>(getXmlAttribute(event, "id"), sender, getXmlText(event)));
}

void saveXml(const std::string& path, const TiXmlNode& root)
{
    // The text is made now and kept by the function, so the tree may change or go before the queue
    // writes it.
    SaveQueue::instance().write(path, [text = xmlToText(root)] { return text; });
}
