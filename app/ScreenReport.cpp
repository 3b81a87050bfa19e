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

void describe(Widget& widget, const std::string& path, std::string& text)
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
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const ofRectangle screen = {0, 0, static_cast<float>(metrics.designWidth),
                                static_cast<float>(metrics.designHeight)};
    if ((element || dynamic_cast<const JButton*>(&widget) || isSearched(widget)) && screen.inside(centre))
    {
        const ofRectangle pixel = metrics.toScreenRect({centre.x, centre.y, 0, 0});
        text += formatString("\t%s %d %d", ownPath, roundToInt(pixel.x), roundToInt(pixel.y));
    }
    for (Widget* child : widget.getChildren())
        describe(*child, ownPath, text);
}
}

void ScreenReport::update(double elapsedMs, const std::string& screen, Widget* inputTarget)
{
    std::string now = formatString("%d %s", inputs, screen);
    if (inputTarget)
        describe(*inputTarget, "", now);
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
