#pragma once

#include "core/ConditionParser.h"
#include "core/Published.h"

#include <memory>
#include <string>

class TiXmlDocument;
class TiXmlElement;
class Widget;

// A layout file holds one element per widget: its tag is the name of the widget's class (<Image>, <Button>, <Text>...),
// its attributes set the widget up, the elements inside are its children.
//   <Button name="play" x="20" y="10" image="play.png" anchor="C" z="5" create_if="$device.getPlatform == WIN32">
// With xml="box.xml" it is first set up by that file, and keeps what it doesn't say anew itself; anchor, clip and the
// flags of screens are always its own. Where box.xml says {name}, it means that of the widget.

std::unique_ptr<Widget> createWidget(const std::string& type);    // null when no widget is registered under the name

// Each file is parsed once until the cache is cleared, or for each `name` that it mentions. Null when it is missing or
// has no element.
TiXmlElement* loadXmlDocumentCached(const std::string& fullPath, const std::string& name = "");
bool isXmlDocumentCached(const std::string& fullPath);
void clearXmlDocumentCache();

// The shop, as layout files ask about it.
class OfferList
{
public:
    virtual ~OfferList() = default;
    virtual bool isAnyOfferRunning() const = 0;

private:
    Published<OfferList> published{this};
};

// Answers the symbols of "show_if" and "create_if": $device.QUERY, $config.KEY, $property.KEY, $offers.doWeHaveOffers.
class WidgetXmlSymbolResolver : public SymbolResolver
{
public:
    explicit WidgetXmlSymbolResolver(const Widget* widget) : widget(widget) {}
    std::string resolve(const std::string& symbol) override;

private:
    const Widget* widget;
};

bool evaluateCondition(const std::string& expression, const Widget* widget);    // an empty one is true
