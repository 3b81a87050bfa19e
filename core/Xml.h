#pragma once

#include "core/EventDispatcher.h"
#include "core/Geometry.h"
#include "core/JEvent.h"

#include <cstdint>
#include <memory>
#include <string>
#include <tinyxml.h>
#include <vector>

// Reading accepts a null element. The fallback stands for what is missing, and for what is no number where one is
// wanted.
std::string getXmlAttribute(const TiXmlElement* element, const std::string& name, const std::string& fallback = "");
int getXmlAttributeInt(const TiXmlElement* element, const std::string& name, int fallback = 0);
float getXmlAttributeFloat(const TiXmlElement* element, const std::string& name, float fallback = 0);
bool getXmlAttributeBool(const TiXmlElement* element, const std::string& name, bool fallback = false);    // "1", "true"
// "2" is 2, "2 5" a random number between them.
float getXmlAttributeFloatRange(const TiXmlElement* element, const std::string& name, float fallback = 0);
// A colour: 0xAARRGGBB.
uint32_t getXmlAttributeHex(const TiXmlElement* element, const std::string& name, uint32_t fallback = 0);
// Two attributes, with "_x" and "_y" behind the name.
ofPoint getXmlAttributePoint(const TiXmlElement* element, const std::string& name, const ofPoint& fallback = {});
// One attribute, "3 4" or "3,4".
ofPoint getXmlAttributePointList(const TiXmlElement* element, const std::string& name, const ofPoint& fallback = {});
std::string getXmlText(const TiXmlElement* element, const std::string& fallback = "");
int getXmlTextInt(const TiXmlElement* element, int fallback = 0);
int64_t getXmlTextTime(const TiXmlElement* element);    // seconds since 1970; 0 without a number
// The child elements, or only those of one name. None for a null parent.
std::vector<const TiXmlElement*> getXmlChildren(const TiXmlNode* parent, const std::string& name = "");
// Appends an event for each child <Event id="name">payload</Event>.
void readXmlEvents(const TiXmlElement* element, std::vector<std::unique_ptr<JEvent>>& events, EventPointer sender);

TiXmlElement* addXmlElement(TiXmlNode* parent, const std::string& name);     // null for no parent or name
TiXmlElement* addXmlText(TiXmlElement* element, const std::string& text);    // returns the element
TiXmlElement* addXmlTextInt(TiXmlElement* element, int64_t value);

// Both log what is wrong with a text, keep what stands before the fault, and return whether there is a root element.
bool loadXmlDocument(TiXmlDocument& document, const std::string& path);
// For texts from elsewhere; `source` is their name in the log. TiXmlDocument::Parse trusts its text.
bool parseXmlDocument(TiXmlDocument& document, std::string text, const std::string& source);

// Saves are all or nothing: half a game must not replace a whole one. A damaged file gives way to the one before it.
bool loadSavedXml(TiXmlDocument& document, const std::string& path, const std::string& rootName);
bool parseSavedXml(TiXmlDocument& document, const std::string& text, const std::string& rootName);
std::string xmlToText(const TiXmlNode& node);                    // the form of all save files
void saveXml(const std::string& path, const TiXmlNode& root);    // soon on the disk, while the game goes on
