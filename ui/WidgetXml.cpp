/*
 * Builds widget trees from layout files. loadXmlFile() gets a parsed document from a cache and
 * passes its root element to loadFromXml(), where a reader applies the attributes to the widget
 * and creates, loads and attaches a child for each suitable inner element, so the two recurse
 * through elements and included files. Conditions decide during loading whether a child is created
 * at all. The cache owns the documents, so it must not be cleared while a load is still reading
 * elements.
 */
#include "ui/WidgetXml.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/DataPath.h"
#include "core/Device.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/Alignment.h"
#include "ui/Color.h"
#include "ui/Widget.h"

#include <Poco/String.h>
#include <algorithm>
#include <map>
#include <tinyxml.h>

std::unique_ptr<Widget> createWidget(const std::string& type)
{
    return createObject<Widget>(type);
}

// Files

struct LayoutFile
{
    bool saysName = false;                             // "{name}"
    std::map<std::string, TiXmlDocument> documents;    // by that name, "" where there is none
};

static std::map<std::string, LayoutFile>& getFileCache()
{
    static std::map<std::string, LayoutFile> files;
    return files;
}

TiXmlElement* loadXmlDocumentCached(const std::string& fullPath, const std::string& name)
{
    LayoutFile& file = getFileCache()[fullPath];
    // A new entry has saysName false and no documents, so the first request misses and reads the
    // file. Afterwards a file with "{name}" has one document per name, say "play" and "stop",
    // while any other file shares the one under "".
    if (const auto known = file.documents.find(file.saysName ? name : ""); known != file.documents.end())
        return known->second.RootElement();

    std::string text;
    Device::instance()->readFile(fullPath, text);
    file.saysName = text.find("{name}") != std::string::npos;
    // The entry is made before parsing, so a failure is remembered as well: later calls find a
    // document without a root and return null without reading or logging again.
    TiXmlDocument& document = file.documents[file.saysName ? name : ""];
    if (text.empty() || !parseXmlDocument(document, Poco::replace(text, std::string("{name}"), name), fullPath))
        ofLog(OF_ERROR, "file: %s is empty or there is no such file", fullPath);
    return document.RootElement();
}

bool isXmlDocumentCached(const std::string& fullPath)
{
    return getFileCache().contains(fullPath);
}

void clearXmlDocumentCache()
{
    getFileCache().clear();
}

void Widget::loadXmlFile(const std::string& path)
{
    static std::vector<std::string> openFiles;    // each one included by the one before
    // Stays false when the file includes itself or has no root element; only a completed load sets
    // it.
    xmlLoaded = false;
    if (std::find(openFiles.begin(), openFiles.end(), path) != openFiles.end())
    {
        ofLog(OF_ERROR, "%s includes itself", path);
        return;
    }

    // The name fills in "{name}", so the widget must have its final name before this call. The
    // element stays valid while included files are loaded, because adding to a std::map doesn't
    // move its other entries.
    const TiXmlElement* root = loadXmlDocumentCached(getAspectPath(path), getName());
    if (!root)
        return;
    openFiles.push_back(path);
    loadFromXml(path, root);
    openFiles.pop_back();
    xmlLoaded = true;
}

// Conditions

std::string WidgetXmlSymbolResolver::resolve(const std::string& symbol)
{
    // Anything without the dollar sign stands for itself, like WIN32 in a comparison.
    if (!symbol.starts_with('$'))
        return symbol;

    const size_t dot = symbol.find('.');
    // For "$device.getPlatform" the dot is at 7, which gives the source "device" and the key
    // "getPlatform". Without a dot the key is the whole symbol, dollar sign included. Unknown
    // sources end up as an empty string.
    const std::string source = symbol.substr(1, dot == std::string::npos ? dot : dot - 1);
    const std::string key = dot == std::string::npos ? symbol : symbol.substr(dot + 1);
    if (source == "device")
        return Device::instance()->query(key);
    if (source == "config")
    {
        const Config* config = Application::instance()->getConfig();
        return config ? config->getString(key) : "";
    }
    if (source == "offers" && key == "doWeHaveOffers")
    {
        const OfferList* const offers = Published<OfferList>::get();
        // Without a published list the answer is "false", not empty, so comparisons with either
        // word work.
        return offers && offers->isAnyOfferRunning() ? "true" : "false";
    }
    if (source == "property" && widget)
        return widget->getInheritedProperty(key);
    return "";
}

bool evaluateCondition(const std::string& expression, const Widget* widget)
{
    if (expression.empty())
        return true;
    WidgetXmlSymbolResolver resolver(widget);
    return ConditionParser(expression, &resolver).parseExpression();
}

// Elements

// Sets a widget up as its element says.
class WidgetXmlReader
{
public:
    WidgetXmlReader(Widget& widget, const std::string& basePath, const TiXmlElement& element)
        : widget(widget), basePath(basePath), element(element)
    {
    }

    void read()
    {
        const char* const name = element.Attribute("name");
        // Needed before the file is loaded, which replaces "{name}" by the widget's current name.
        if (name)
            widget.setName(name);
        if (const char* file = element.Attribute("xml"))
            if (const std::string path = resolveDataPath(basePath, file); !path.empty())
                widget.loadXmlFile(path);
        if (name)
            widget.setName(name);    // whatever that file calls it
        readPlace();
        readLook();
        readLayout();
        readClip();
        if (!element.Attribute("xml") || element.FirstChildElement("Properties"))    // else that file's stay
            widget.deserialize(&element);
        readChildren();
    }

private:
    void readPlace()
    {
        // Starts from the current rectangle, so missing attributes keep what an included file has
        // set. If that file gives 200 by 80 and the element only x="20", the result is 200 by 80
        // at x 20.
        ofRectangle rect = widget.getRect();
        readFloat("x", rect.x);
        readFloat("y", rect.y);
        readFloat("width", rect.width);
        readFloat("height", rect.height);
        if (float scale = 1; readFloat("scale", scale))
            widget.setScale(scale);
        // An included file has already stored its own values here by the same route; the including
        // element overwrites them with the combined ones.
        widget.originalRect = rect;
        widget.setRect(rect);
        widget.originalScale = widget.transform.getScale();

        ofPoint centre;
        // The pivot changes only when both attributes are there. The z of centre isn't -1, so from
        // then on the pivot no longer follows the widget's centre.
        if (readFloat("center_x", centre.x) && readFloat("center_y", centre.y))
            widget.transform.setPivot(centre);
        if (float rotation = 0; readFloat("rotation", rotation))
            widget.transform.setRotation(normalizeAngle(rotation));
    }

    void readLook()
    {
        if (const char* visible = element.Attribute("visible"))
            widget.setVisible(ofToInt(visible) != 0);
        widget.additiveBlending = getXmlAttributeBool(&element, "additive_blending", widget.additiveBlending);
        if (const char* color = element.Attribute("color"))
            widget.setColor(parseHexColor(color, 0xFFFFFFFF));
        // Comes after "visible" and therefore wins: a debug widget is hidden even with
        // visible="1".
        if (const char* debug = element.Attribute("debug"); debug && ofToInt(debug) != 0)
            widget.setVisible(false);
        if (const char* condition = element.Attribute("show_if"))
            widget.showIf = condition;
    }

    void readLayout()
    {
        // No current value is passed as a fallback here, unlike for additive_blending, so the
        // flags of an included file don't carry over.
        widget.intermediate = getXmlAttributeBool(&element, "intermediate");
        widget.replaceable = getXmlAttributeBool(&element, "replaceable");
        widget.anchor = parseAlignment(getXmlAttribute(&element, "anchor"));
        // Every value except "v" means horizontal; without the attribute the present direction
        // stays.
        if (const char* direction = element.Attribute("align_direction"))
            widget.horizontalFlow = direction != std::string("v");
        if (const char* names = element.Attribute("preload"))
            widget.preload = splitString(names, ",", true);
    }

    void readClip()
    {
        // Reset first, so the clip of an included file is dropped. A missing attribute and
        // clip="0" differ: the latter gives Unclipped, which also escapes the clips of ancestors.
        // clip_rect counts only beside a non-zero clip.
        widget.clipMode = Widget::NoClip;
        const char* clip = element.Attribute("clip");
        if (!clip)
            return;

        const char* rect = element.Attribute("clip_rect");
        if (ofToInt(clip) == 0)
            widget.clipMode = Widget::Unclipped;
        else if (!rect)
            widget.clipMode = Widget::ClipToBounds;
        else if (rect == std::string("screen"))
            widget.clipMode = Widget::ClipToScreen;
        else
        {
            widget.clipMode = Widget::ClipToRect;
            widget.clipRect = rectFromString(rect);
        }
    }

    void readChildren()
    {
        // Children from an included file are attached already, so these are added after them.
        for (auto* child : getXmlChildren(&element))
            readChild(*child);
        widget.addChild(nullptr, 100, true);
    }

    void readChild(const TiXmlElement& childElement)
    {
        const char* condition = childElement.Attribute("create_if");
        // Asked of the parent, since the child doesn't exist yet: $property refers to this widget.
        if (condition && !evaluateCondition(condition, &widget))
            return;

        std::unique_ptr<Widget> child = createWidget(childElement.ValueStr());
        if (!child)
        {
            // Most elements without a widget are data that the widget's class reads by itself. These have no place.
            if (childElement.Attribute("x") || childElement.Attribute("width") || childElement.Attribute("anchor"))
                ofLog(OF_WARNING, "%s:%d: there is no widget <%s>", getAspectPath(basePath), childElement.Row(),
                      childElement.ValueStr());
            return;
        }

        // Loaded with everything below it before it is attached, so during that time the child has
        // no parent to look up to.
        child->loadFromXml(basePath, &childElement);
        child->ownedByParent = true;
        int z = 100;
        // Leaves z at 100 when the attribute is missing.
        childElement.QueryIntAttribute("z", &z);
        // The unique_ptr lets go here; with ownedByParent set, deleting the child is up to its
        // parent.
        widget.addChild(child.release(), z, false);
    }

    bool readFloat(const char* name, float& value) const
    {
        const char* text = element.Attribute(name);
        // The result tells whether the attribute exists; if not, value is left alone, which is how
        // defaults and inherited values survive.
        if (text)
            value = ofToFloat(text);
        return text != nullptr;
    }

    Widget& widget;
    const std::string& basePath;
    const TiXmlElement& element;
};

void Widget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    if (element)
        WidgetXmlReader(*this, basePath, *element).read();
}
