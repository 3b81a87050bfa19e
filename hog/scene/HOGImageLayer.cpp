/*
 * Turns a Layer element into a picture that can be tapped and can glow. The renderer child draws
 * it, and a tap is tested against the renderer's rectangle first and then, unless the rectangle is
 * enough, against a mask that is read at the first tap that needs it. A hit stores the tapped
 * point and sends the event that the task reacts to.
 */
#include "hog/scene/HOGImageLayer.h"

#include "core/EventDispatcher.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "hog/model/HOGFile.h"
#include "hog/model/HOGObject.h"
#include "media/ImageManager.h"
#include "ui/PropertyValues.h"
#include "ui/animation/AnimationController.h"
#include "ui/widgets/JImage.h"

namespace
{
constexpr int rendererZ = 1100, glowZ = 1500;
const char* const glowName = "efx_hog_hint";
}

std::string resolveLayerImagePath(const std::string& basePath, const std::string& path)
{
    if (path.empty() || basePath.empty())
        return path;
    std::string resolved = keepInside(resolveRelativePath(basePath, path.starts_with("./") ? path.substr(2) : path));
    if (resolved.empty())
        return "";
    const size_t slash = resolved.rfind('/');
    // Only a dot after the last slash counts as an ending, so "/old.scenes/key" still becomes
    // "/old.scenes/key.png".
    if (resolved.find('.', slash == resolved.npos ? 0 : slash) == resolved.npos)
        resolved += ".png";
    return resolved;
}

void HOGImageLayer::loadLayer(const TiXmlElement* element, const std::string& basePath)
{
    HOGLayer::loadLayer(element, basePath);
    const std::string picture = resolveLayerImagePath(basePath, getXmlAttribute(element, "path"));
    transparent = getXmlAttributeInt(element, "transparent") != 0;
    byRect = getXmlAttributeInt(element, "by_rect") != 0;
    if (!transparent)
        maskPath = resolveLayerImagePath(basePath, getXmlAttribute(element, "mask"));
    if (!transparent && maskPath.empty())
        maskPath = picture;

    auto image = std::make_unique<JImage>("renderer");
    image->imagePath = picture;
    image->setXmlFile("/hog/efx_hint_base.xml");
    renderer = adopt(std::move(image), rendererZ);

    set("pos_x", ofToStringPrecision(getXmlAttributeInt(element, "x"), 7));
    set("pos_y", ofToStringPrecision(getXmlAttributeInt(element, "y"), 7));
    // Has to come last, as it reads pos_x and pos_y and uses the renderer.
    resetPlacement();
}

void HOGImageLayer::resetPlacement()
{
    // The scenery keeps the layer from one level to the next, and a flight shifts it by half its
    // size, so its place is restored from the stored properties.
    setPositionXY(ofToInt(get("pos_x")), ofToInt(get("pos_y")));
    setScale(1);
    transform.setRotation(0);
    renderer->removeChild(renderer->findChild(glowName));    // a hint of the last visit
}

void HOGImageLayer::unloadResources()
{
    // maskPath stays, so the next tap can read the mask again.
    mask.reset();
}

void HOGImageLayer::readMask()
{
    const HOGObject* object = getLinkedObject();
    // Without a linked object that has a clicker no mask is read, and isHit then fails unless
    // by_rect is set.
    if (mask || maskPath.empty() || !object || !object->clicker)
        return;
    ImageManager& images = *getImageManager();
    mask = HOGImageMask::fromImage(images.getImage(maskPath, {.keepPixels = true}));
    // The mask has its own bits by now and no longer needs the image.
    images.releaseImage(maskPath);
}

bool HOGImageLayer::isHit(const ofPoint& local)
{
    if (!renderer || !renderer->containsPoint(local))
        return false;
    if (byRect)
        return true;
    readMask();    // not earlier: few of them are needed, and all together take a while
    return mask && mask->hitTest(static_cast<int>(local.x), static_cast<int>(local.y));
}

bool HOGImageLayer::touchDown(const ofPoint& point)
{
    if (HOGLayer::touchDown(point))
        return true;
    const ofPoint local = toLocal(point);
    if (transparent || !isHit(local))
        return false;
    // Stored before the event goes out, because HOGItemSplineMover::takePicture reads this point
    // as the start when a separate picture flies.
    setPointProperty(this, getGlobalTransform().transformPoint(local), "tap_global_pos");
    sendEvent("e_clicked_item", this);
    return true;
}

bool HOGImageLayer::hasHintEffect()
{
    return findChild(glowName, true) != nullptr;
}

bool HOGImageLayer::showHintEffect()
{
    if (!renderer || hasHintEffect())
        return false;
    auto glow = std::make_unique<JImage>(glowName);
    glow->additiveBlending = true;
    glow->imagePath = renderer->imagePath;
    glow->setXmlFile("/hog/efx_hint.xml");
    glow->willAppear();
    glow->didAppear();
    if (auto* base = findChildOf<AnimationController>("efx_hint_base"))
        base->play(true);
    renderer->adopt(std::move(glow), glowZ);
    return true;
}
