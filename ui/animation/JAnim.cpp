/*
 * Plays keyframes read from XML on widgets of the current layout. JAnim moves a clock on in short
 * steps and gives the time to its targets; each target picks the frame at or before that time and
 * lets it act on the widget, together with the next frame to blend towards. Load first, then bind
 * once the layout is there, as a target without a widget does nothing. A reset rewinds the clock
 * and rearms the frames that act once per run.
 */
#include "ui/animation/JAnim.h"

#include "core/EventDispatcher.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/Color.h"
#include "ui/Layout.h"
#include "ui/Screens.h"
#include "ui/widgets/SkeletonWidget.h"

#include <algorithm>

// The objects of one kind that an element holds.
template <class T, class Add> static void loadChildren(const TiXmlElement* parent, Add add)
{
    // A child for which createObject yields no T is skipped without an error.
    for (auto* child : getXmlChildren(parent))
        if (std::unique_ptr<T> object = createObject<T>(child->ValueStr()))
        {
            object->load(child);
            add(std::move(object));
        }
}

// Frames

void JAniFrame::load(const TiXmlElement* element)
{
    // Seconds in the XML, milliseconds on the clock: "1.5" becomes 1500.
    time = getXmlAttributeFloat(element, "time") * 1000;
}

void JColorFrame::load(const TiXmlElement* element)
{
    JAniFrame::load(element);
    color = getXmlAttributeHex(element, "color");
}

void JColorFrame::apply(Widget& widget, float fraction, const JAniFrame* next)
{
    // The cast gives null both for a missing next frame and for one of another kind; the colour
    // then holds until the next frame takes over. The other blending frames work the same way.
    const auto* other = dynamic_cast<const JColorFrame*>(next);
    widget.setColor(other ? lerpColor(color, other->color, fraction) : color);
}

void JPositionFrame::load(const TiXmlElement* element)
{
    JAniFrame::load(element);
    pos = getXmlAttributePointList(element, "pos");
}

void JPositionFrame::apply(Widget& widget, float fraction, const JAniFrame* next)
{
    const auto* other = dynamic_cast<const JPositionFrame*>(next);
    widget.setPosition(other ? lerpPoint(pos, other->pos, fraction) : pos);
}

void JScaleFrame::load(const TiXmlElement* element)
{
    JAniFrame::load(element);
    scale = getXmlAttributePointList(element, "scale", {1, 1, 0});
}

void JScaleFrame::apply(Widget& widget, float fraction, const JAniFrame* next)
{
    const auto* other = dynamic_cast<const JScaleFrame*>(next);
    widget.transform.setScale(other ? lerpPoint(scale, other->scale, fraction) : scale);
}

void JRotateFrame::load(const TiXmlElement* element)
{
    JAniFrame::load(element);
    angle = getXmlAttributeFloat(element, "angle");
}

void JRotateFrame::apply(Widget& widget, float fraction, const JAniFrame* next)
{
    const auto* other = dynamic_cast<const JRotateFrame*>(next);
    // Blended as plain numbers and normalized afterwards, so 0 to 720 makes two full turns instead
    // of standing still.
    widget.transform.setRotation(normalizeAngle(other ? angle + (other->angle - angle) * fraction : angle));
}

void JOneShotFrame::apply(Widget& widget, float, const JAniFrame*)
{
    if (fired)
        return;
    // Set before firing, so that a rearm caused by the fired event is not undone on return.
    fired = true;
    fire(widget);
}

void JEventFrame::load(const TiXmlElement* element)
{
    JAniFrame::load(element);
    id = getXmlAttribute(element, "id");
    data = std::make_unique<JsonDocument>(getXmlText(element));
}

void JEventFrame::fire(Widget&)
{
    if (!id.empty())
        sendEvent(id, nullptr, data.get());
}

void JVisibleFrame::load(const TiXmlElement* element)
{
    JAniFrame::load(element);
    visible = getXmlAttributeInt(element, "visible", 1) != 0;
}

void JVisibleFrame::fire(Widget& widget)
{
    widget.setVisible(visible);
}

void JSkeletonFrame::load(const TiXmlElement* element)
{
    JAniFrame::load(element);
    cmd = getXmlAttribute(element, "cmd");
    params = splitString(getXmlAttribute(element, "param"), " /,", true);
}

// Layouts write one word more than there are numbers.
int JSkeletonFrame::getNumber(size_t index) const
{
    // For "idle 1 x", index 1 gives 1; for "idle 1" it is the last word and gives 0.
    return params.size() > index + 1 ? ofToInt(params[index]) : 0;
}

void JSkeletonFrame::fire(Widget& widget)
{
    SkeletonWidget* skeleton = dynamic_cast<SkeletonWidget*>(&widget);
    if (!skeleton)
        return;
    if (cmd == "play")
        SkeletonWidget::playAnimation(params.empty() ? "" : params[0], skeleton, getNumber(1) != 0);
    else if (cmd == "flip")
        skeleton->setFlip(getNumber(0) != 0, getNumber(1) != 0);
}

// Targets

void JTarget::load(const TiXmlElement* element)
{
    name = getXmlAttribute(element, "name");
    // The map sorts frames by time whatever their order in the XML. Of two frames with the same
    // time, the first one loaded stays.
    loadChildren<JAniFrame>(element, [this](std::unique_ptr<JAniFrame> frame)
                            { frames.try_emplace(frame->time, std::move(frame)); });
}

void JTarget::bind()
{
    // Each part is searched for below the widget found for the part before. One part not found
    // makes the result null, and apply then skips this target.
    const std::vector<std::string> parts = splitString(name, " /,", true);
    Widget* found = getCurrentLayout();
    for (const std::string& part : parts)
        found = found ? found->findChild(part, true) : nullptr;
    if (!parts.empty())
        widget = found;
}

void JTarget::apply(double time)
{
    // The first frame later than now; the one before it is in force. Before the first frame's time
    // the widget is left alone.
    const auto next = frames.upper_bound(time);
    if (!widget || next == frames.begin())
        return;
    const auto& [start, frame] = *std::prev(next);
    // Past the last frame its own value is applied again and again. Otherwise, with frames at 0
    // and 1500, time 600 gives the fraction 0.4. The divisor can't be 0, as map keys differ.
    if (next == frames.end())
        frame->apply(*widget, 0, nullptr);
    else
        frame->apply(*widget, static_cast<float>((time - start) / (next->first - start)), next->second.get());
}

void JTarget::rearm()
{
    for (const auto& [time, frame] : frames)
        frame->rearm();
}

// Animations

void JAnim::load(const TiXmlElement* element)
{
    name = getXmlAttribute(element, "name");
    loadChildren<JTarget>(element, [this](std::unique_ptr<JTarget> target) { targets.push_back(std::move(target)); });
}

void JAnim::update(double elapsedMs)
{
    // A frame acts only if a step lands while it is the latest one, so a long pause must not be
    // taken in one leap: 50 ms become steps of 33.3 and 16.7.
    const double longestStep = 1000.0 / 30;
    for (double left = elapsedMs; left > 0; left -= longestStep)
    {
        time += std::min(left, longestStep);
        for (const auto& target : targets)
            target->apply(time);
    }
}

void JAnim::bind()
{
    time = 0;
    for (const auto& target : targets)
        target->bind();
}

bool JAnim::isOver() const
{
    // The latest frame of all targets sets the end. With no frames, or frames at 0 only, it stays
    // 0 and the animation does not count as over.
    double end = 0;
    for (const auto& target : targets)
        end = std::max(end, target->getEnd());
    return end > 0 && time >= end;
}

void JAnim::reset()
{
    // The widgets keep their looks until the next update applies the frames again.
    time = 0;
    for (const auto& target : targets)
        target->rearm();
}
