/*
 * Places an icon and a text side by side and aligns the two as one group within the tag. Loading
 * and the setters change the two children; layoutChildren then measures the text, scales the icon
 * to suit and sets both positions. The tag tracks whether its resources are loaded, so that a new
 * icon path can be swapped in at once.
 */
#include "ui/widgets/PriceTag.h"

#include "core/DataPath.h"
#include "core/Xml.h"
#include "ui/Alignment.h"

#include <algorithm>

static const std::string usualIcon = "shop/lightning.png";

PriceTag::PriceTag(const std::string& name)
    : Widget(name),
      icon(adopt(std::make_unique<JImage>("tag"), 1000)),
      label(adopt(std::make_unique<Label>("price_text"), 1001)),
      alignment(AlignLeft | AlignTop)
{
    icon->imagePath = usualIcon;
    // The label itself stays at the left and top, because layoutChildren does the aligning for
    // icon and text together.
    label->alignment = AlignLeft | AlignTop | AlignWhole;
}

void PriceTag::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    setColor(0xFFFFFFFF);    // the colour is that of the text
    label->setColor(getXmlAttributeHex(element, "color", label->getTextColor()));
    label->setFont(getXmlAttribute(element, "font"));
    label->lineHeight = getXmlAttributeInt(element, "lineHeight", label->lineHeight);
    if (const std::string align = getXmlAttribute(element, "align"); !align.empty())
        alignment = parseAlignment(align);
    if (const std::string text = getXmlAttribute(element, "text"); !text.empty())
        setText(true, text);
    if (const std::string path = getXmlAttribute(element, "price_icon"); !path.empty())
        setIconImage(resolveDataPath(basePath, path));
    space = getXmlAttributeFloat(element, "space", space);
}

void PriceTag::setText(bool isKey, const std::string& text)
{
    label->setText(isKey, text);
}

void PriceTag::setIconImage(const std::string& path)
{
    const std::string& wanted = path.empty() ? usualIcon : path;
    if (wanted == icon->imagePath)
        return;
    // The old picture is released while imagePath still names it, and the new one is loaded after
    // the path has changed.
    if (resourcesLoaded)
        icon->unloadResources();
    icon->imagePath = wanted;
    if (resourcesLoaded)
        icon->loadResources(false);
    markLayoutDirty();
}

void PriceTag::loadResources(bool asynchronous)
{
    resourcesLoaded = !asynchronous;
    markLayoutDirty();
}

void PriceTag::unloadResources()
{
    // Cleared before the call below, so that setIconImage puts the usual path back without loading
    // it.
    resourcesLoaded = false;
    setIconImage("");    // boxes are used again for other prices
}

bool PriceTag::fitToChildren(bool visibleOnly)
{
    // Icon and label need their final places before the base class measures them.
    layoutChildren();
    return Widget::fitToChildren(visibleOnly);
}

void PriceTag::layoutChildren()
{
    Widget::layoutChildren();
    label->fitToChildren(false);

    // The icon is as high as a line, and up to its own size where the tag has room.
    const ScalingImage* image = icon->getImage();
    ofRectangle picture;
    if (image && image->getHeight() > 0)
    {
        const float own = image->getHeight(), room = getBounds().height;
        picture.height = std::max(label->getRect().height, std::min(own, room));
        picture.width = image->getWidth() * picture.height / own;
    }
    const float textStart = picture.width * 0.8f + space;    // the icon has a margin of its own

    // Place 2 takes half of the free room, 3 all of it and others none. Negative room counts as
    // zero, so contents that are too large start at the edge.
    const auto align = [](float room, int place) { return std::max(room, 0.0f) * (place == 2 ? 0.5f : place == 3); };
    // The low four bits hold the horizontal place, the next four the vertical one.
    const int across = alignment & 0xF, down = alignment >> 4 & 0xF;
    // In a tag 100 wide, an icon of 40 with space 4 gives textStart 36. A label of 30 leaves 34,
    // so centred the icon starts at 17 and the text at 53.
    picture.x = align(getBounds().width - textStart - label->getRect().width, across);
    picture.y = align(getBounds().height - picture.height, down);
    icon->setRect(picture);
    label->setPositionXY(picture.x + textStart, align(getBounds().height - label->getRect().height, down));
}
