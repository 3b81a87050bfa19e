/*
 * Extends JButton with a picture drawn behind its content. touchUp() sets a countdown, update()
 * runs it down and drawContent() reads it; loading and unloading keep the picture in step with the
 * button's own.
 */
#include "progression/ToolbarButton.h"

#include "core/DataPath.h"
#include "core/Xml.h"
#include "framework/Graphics.h"
#include "media/ImageLoaderThread.h"

static constexpr double tapDuration = 300;

void ToolbarButton::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JButton::loadFromXml(basePath, element);
    // Without the attribute the default path from the header stays, and it is not resolved against
    // basePath.
    if (const std::string path = getXmlAttribute(element, "tap"); !path.empty())
        tapPath = resolveDataPath(basePath, path);
}

void ToolbarButton::loadResources(bool asynchronous)
{
    tapTimeLeft = 0;
    JButton::loadResources(asynchronous);
    // The asynchronous pass leaves tapImage unset, so drawContent() has to test it.
    if (asynchronous)
        preloadImage(tapPath);
    else
        tapImage = holdImage(tapPath);
}

void ToolbarButton::unloadResources()
{
    tapImage.reset();
    JButton::unloadResources();
}

bool ToolbarButton::touchUp(const ofPoint& point)
{
    const bool taken = JButton::touchUp(point);
    // A finger lifted outside the button leaves no afterglow.
    if (containsPoint(point))
        tapTimeLeft = tapDuration;
    return taken;
}

void ToolbarButton::update(double elapsedMs)
{
    if (tapTimeLeft > 0)
        tapTimeLeft -= elapsedMs;
    JButton::update(elapsedMs);
}

void ToolbarButton::drawContent()
{
    if (tapImage && (tapTimeLeft > 0 || isPressed()))
    {
        const ofRectangle& bounds = getBounds();
        const float width = tapImage->getWidth(), height = tapImage->getHeight();
        ofSetHexColor(0xFFFFFFFF);
        // A picture larger than the button sticks out evenly: 140 on a width of 100 starts at -20.
        tapImage->draw((bounds.width - width) / 2, (bounds.height - height) / 2, width, height);
    }
    JButton::drawContent();
}
