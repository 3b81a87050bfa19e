/*
 * Shows a value by cutting two pictures, so that the bar and its background share the length
 * between them. The first appearance captures both children with their whole regions and places;
 * each change of the value then cuts from these captured originals, so that cuts do not add up.
 * Events can set the limits and the value while the widget is on screen.
 */
#include "ui/widgets/ProgressBarWidget.h"

#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/widgets/JImageScale9.h"

void ProgressBarWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    eventName = getXmlAttribute(element, "event", eventName);
}

void ProgressBarWidget::willAppear()
{
    Widget::willAppear();
    // Done once: a later capture would take the pictures already cut for the whole ones. The
    // property "needInit" remembers this.
    if (ofToInt(getPropertyOr(this, "needInit", "1")) != 0)
    {
        background = capture(getPropertyOr(this, "bkg", "bkg"));
        bar = capture(getPropertyOr(this, "bar", "bar"));
        direction = readDirection(getPropertyOr(this, "dir", "E"));
        setValue(ofToFloat(getPropertyOr(this, "val", "1")));
        set("needInit", "0");
    }
    // setValue reports nothing if the value stays the same, as with "val" 0 on a new bar, so the
    // pictures are cut here in any case.
    onValueChanged();
    EventDispatcher::instance().subscribe(eventName, this);
}

void ProgressBarWidget::willDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

ProgressBarWidget::Direction ProgressBarWidget::readDirection(const std::string& name)
{
    // The first letter decides, in either case: "w" and "West" are the same. Anything else, an
    // empty name included, fills towards the east.
    switch (toUpper(name)[0])
    {
    case 'N':
        return North;
    case 'S':
        return South;
    case 'W':
        return West;
    default:
        return East;
    }
}

ProgressBarWidget::ProgressBarPart ProgressBarWidget::capture(const std::string& name)
{
    auto* image = findChildOf<JImage>(name);
    // A missing child gives a part without an image, which show() passes over.
    return image ? ProgressBarPart{image, image->getImageRef(), image->getRect()} : ProgressBarPart();
}

void ProgressBarWidget::onValueChanged()
{
    const float share = getPercent() / 100;
    crop(bar, share, direction);
    // Two steps on in the enum is the opposite side: East, 1, becomes West, 3. The order of
    // Direction must keep this.
    crop(background, 1 - share, static_cast<Direction>((direction + 2) % 4));
}

void ProgressBarWidget::restoreImages()
{
    for (const ProgressBarPart* part : {&bar, &background})
        show(*part, part->region.rect, part->rect);
}

void ProgressBarWidget::show(const ProgressBarPart& part, const ofRectangle& source, const ofRectangle& rect)
{
    if (!part.image)
        return;
    if (!dynamic_cast<JImageScale9*>(part.image.get()))    // a frame keeps its round ends at any length
        part.image->setImageRef({part.image->getImage(), source});
    part.image->setRect(rect);
}

// Cuts the picture, so that `share` of it is left on the side from which it fills.
void ProgressBarWidget::crop(const ProgressBarPart& part, float share, Direction direction)
{
    const auto cut = [&](ofRectangle rect)
    {
        const float width = rect.width, height = rect.height;
        if (direction == East || direction == West)
            rect.width *= share;
        else
            rect.height *= share;
        // The far edge stays in place: at a share of 0.25 a width of 84 becomes 21 and x moves on
        // by 63.
        if (direction == West)
            rect.x += width - rect.width;
        if (direction == North)
            rect.y += height - rect.height;
        return rect;
    };
    // Source and place are cut by the same share, so the picture is not squeezed.
    show(part, cut(part.region.rect), cut(part.rect));
}

bool ProgressBarWidget::onEvent(const Event& event)
{
    const JsonDocument* data = event.data.as<JsonDocument>();
    if (event.name != eventName || !data)
        return false;
    const auto read = [&](const char* name, double current)
    {
        const JsonNodeRef number = data->child(name);
        // A missing entry or one that is not a number keeps the current setting.
        return number.type() == JsonFloat ? number->real : number.type() == JsonInt ? number->integer : current;
    };
    // Limits go before the value: with the limits still at 0 and 1, a "val" of 4 would be clamped
    // to 1.
    setMax(read("max", getMax()));
    setMin(read("min", getMin()));
    setValue(read("val", getValue()));
    return false;
}
