/*
 * Shows a picture, or a part of one, within the bounds of a widget. loadResources gets the image
 * of imagePath and keeps it in heldImage, while region says which image and which part of it
 * drawContent uses; code can put another image into region without touching the held one. A new
 * region set through setImageRef also goes through fitToImage, which may give the widget the size
 * of the picture.
 */
#include "ui/widgets/JImage.h"

#include "core/DataPath.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "framework/Graphics.h"
#include "media/ImageLoaderThread.h"

#include <algorithm>

JImage::JImage(const std::string& name) : Widget(name) {}

void JImage::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    takeImageSize();

    if (const std::string path = getXmlAttribute(element, "image"); !path.empty())
        imagePath = resolveDataPath(basePath, path);
    if (const std::string rect = getXmlAttribute(element, "tex_rect"); !rect.empty() && !imagePath.empty())
    {
        int numbers[4] = {};
        parseIntList(rect, numbers);
        // The part is stored without an image; loadResources adds that later and keeps these
        // numbers.
        region = {nullptr, {float(numbers[0]), float(numbers[1]), float(numbers[2]), float(numbers[3])}};
    }
    if (const std::string mode = getXmlAttribute(element, "content_mode"); !mode.empty())
        contentMode = mode == "AspectFit" ? AspectFit : mode == "AspectFill" ? AspectFill : Stretch;
    priority = getXmlAttributeInt(element, "prior");
    readFlip(element);
}

void JImage::takeImageSize()
{
    // One dimension is enough to count as a size: a width of 100 with a height of 0 leaves
    // autoSize as it was.
    if (getRect().width != 0 || getRect().height != 0)
        return;
    autoSize = true;
    fitToImage(false);
}

void JImage::readFlip(const TiXmlElement* element)
{
    flipX = getXmlAttributeInt(element, "flip_x") != 0;
    flipY = getXmlAttributeInt(element, "flip_y") != 0;
}

void JImage::setImage(ScalingImage* image)
{
    setImageRef(ImageRegion::fromImage(image));
}

void JImage::setImagePath(const std::string& path)
{
    if (path == imagePath)
        return;
    // Unloading comes before the new path is stored, because it returns early on an empty path and
    // has to see the old one. Both calls name JImage so that a subclass with overrides, such as
    // JButton, changes just this picture.
    JImage::unloadResources();
    imagePath = path;
    JImage::loadResources(false);
}

void JImage::setImageRef(const ImageRegion& newRegion)
{
    region = newRegion;
    fitToImage(false);
}

ScalingImage* JImage::getImage() const
{
    return region.image;
}

void JImage::clearImage()
{
    region = {};
}

void JImage::showOwnImage()
{
    setImage(heldImage.get());
}

void JImage::fitToImage(bool force)
{
    if ((!autoSize && !force) || !getImage())
        return;
    // Without force, a size from the layout in originalRect wins over that of the picture.
    if (force || (originalRect.width == 0 && originalRect.height == 0))
        setRect({getRect().x, getRect().y, region.rect.width, region.rect.height});
    else
        setRect(originalRect);
}

bool JImage::fitToChildren(bool visibleOnly)
{
    Widget::fitToChildren(visibleOnly);
    fitToImage(true);
    return true;
}

void JImage::loadResources(bool asynchronous)
{
    if (imagePath.empty())
        return;
    // This only asks for the image ahead of time; region stays as it is until a call with false
    // takes the image.
    if (asynchronous)
        return preloadImage(imagePath, priority);

    heldImage = holdImage(imagePath);
    const bool isWhole = region.rect.width == 0 || region.rect.height == 0;
    setImageRef(isWhole ? ImageRegion::fromImage(heldImage.get()) : ImageRegion{heldImage.get(), region.rect});
}

void JImage::unloadResources()
{
    if (imagePath.empty())
        return;
    // A whole picture forgets its rectangle, or the next one would be cut to the size of this one.
    // The comparison needs the image, so it stands before the reset.
    const bool isWhole = region.rect == ImageRegion::fromImage(region.image).rect;
    region = {nullptr, isWhole ? ofRectangle{} : region.rect};    // a part is the same the next time
    heldImage.reset();
}

void JImage::drawContent()
{
    const ofRectangle& bounds = getBounds();
    const ofRectangle& source = region.rect;
    if (!region.image || bounds.width == 0 || bounds.height == 0 || source.width == 0 || source.height == 0)
        return;

    ofSetColor(255, 255, 255);
    region.image->drawSubsection(findPlace(source.width, source.height), flipRectangle(source));
}

ofRectangle JImage::findPlace(float width, float height) const
{
    const ofRectangle& bounds = getBounds();
    if (contentMode == Stretch)
        return bounds;
    const float across = bounds.width / width, down = bounds.height / height;
    // With bounds of 200 by 100 and a picture of 50 by 50 the factors are 4 and 2. AspectFill
    // takes 4 and gives 200 by 200 from y = -50; AspectFit takes 2 and gives 100 by 100 from x =
    // 50. Width and height must not be 0, which drawContent has checked.
    const float scale = contentMode == AspectFill ? std::max(across, down) : std::min(across, down);
    return {(bounds.width - width * scale) / 2, (bounds.height - height * scale) / 2, width * scale, height * scale};
}

void setChildImage(Widget& parent, std::string_view name, const std::string& path)
{
    if (auto* const image = parent.findChildOf<JImage>(name))
        image->setImagePath(path);
}
