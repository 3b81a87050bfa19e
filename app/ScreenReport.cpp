#include "app/ScreenReport.h"

#include "core/Log.h"
#include "framework/ScreenMetrics.h"
#include "game/widgets/ElementSlot.h"
#include "hog/model/HOGObject.h"
#include "hog/scene/HOGLayer.h"
#include "ui/widgets/JButton.h"

#include <algorithm>

namespace
{
// A thing in a picture that the player is asked to find at the moment.
bool isSearched(const Widget& widget)
{
    const auto* layer = dynamic_cast<const HOGLayer*>(&widget);
    const auto* thing = layer ? dynamic_cast<const HOGItemObject*>(layer->getLinkedObject()) : nullptr;
    return thing && thing->onBoard && thing->state == HOGObject::ToFind;
}

void collectItems(Widget& widget, const std::string& path, std::vector<ScreenItem>& items)
{
    const float halfFaded = 0.5f;
    if (!widget.isVisible() || widget.getAlpha() < halfFaded)
        return;
    if (dynamic_cast<const ElementSlot*>(&widget))    // what the player puts there may be a secret
        return;

    const auto* element = dynamic_cast<const BaseElementImage*>(&widget);
    std::string name = element ? element->getElementName() : widget.getName();
    std::ranges::replace(name, ' ', '_');
    const std::string ownPath = name.empty() ? path : path + "/" + name;
    const ofPoint centre = widget.getGlobalTransform().transformPoint(widget.getBounds().getCenter());
    const bool isInSight = ScreenMetrics::instance().getDesignRect().inside(centre);
    if ((element || dynamic_cast<const JButton*>(&widget) || isSearched(widget)) && isInSight)
        items.push_back({ownPath, centre, &widget});
    for (Widget* child : widget.getChildren())
        collectItems(*child, ownPath, items);
}
}

std::vector<ScreenItem> findItems(Widget& inputTarget)
{
    std::vector<ScreenItem> items;
    collectItems(inputTarget, "", items);
    return items;
}

bool isNamed(const std::string& path, const std::string& item)
{
    size_t place = 0;
    for (const std::string& part : splitString(item, " ", true))
    {
        place = path.find("/" + part, place);
        if (place == std::string::npos)
            return false;
    }
    return path.ends_with("/" + item.substr(item.rfind(' ') + 1));
}

static std::string describe(Widget& inputTarget)
{
    std::string text;
    for (const ScreenItem& item : findItems(inputTarget))
    {
        const ofRectangle pixel = ScreenMetrics::instance().toScreenRect({item.place.x, item.place.y, 0, 0});
        text += formatString("\t%s %d %d", item.path, roundToInt(pixel.x), roundToInt(pixel.y));
    }
    return text;
}

void ScreenReport::update(double elapsedMs, const std::string& screen, Widget* inputTarget)
{
    std::string now = formatString("%d %s", inputs, screen);
    if (inputTarget)
        now += describe(*inputTarget);
    const bool rests = inputTarget && now == seen;
    restMs = rests ? restMs + elapsedMs : 0;
    restFrames = rests ? restFrames + 1 : 0;
    seen = now;

    const double longEnough = 100;
    const int framesEnough = 6;    // on a busy machine one may take as long
    if (restMs < longEnough || restFrames < framesEnough || seen == written)
        return;
    written = seen;
    ofLog(OF_VERBOSE, "screen %s", written);
}
