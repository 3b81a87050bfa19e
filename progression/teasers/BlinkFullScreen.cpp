/*
 * Covers the window with white that fades evenly: setVisible(true) starts a countdown, update()
 * runs it down and hides the widget at its end, and drawContent() turns what is left into opacity.
 */
#include "progression/teasers/BlinkFullScreen.h"

#include "core/Xml.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

void BlinkFullScreen::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    time = getXmlAttributeFloat(element, "time") * 1000;
    setVisible(false);
}

void BlinkFullScreen::setVisible(bool visible)
{
    // Without a time it stays hidden. Showing it again during a flash starts the countdown afresh.
    Widget::setVisible(visible && time > 0);
    if (visible)
        remaining = time;
}

void BlinkFullScreen::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (remaining <= 0)
        return;
    remaining -= elapsedMs;
    if (remaining <= 0)
        setVisible(false);
}

void BlinkFullScreen::drawContent()
{
    const ofRectangle window = ScreenMetrics::instance().getWindowRect();
    // With 250 of 500 ms left the alpha is 127.
    ofSetColor(255, 255, 255, static_cast<int>(remaining / time * 255));
    drawScaledRect(window.x, window.y, window.width, window.height);
    ofSetColor(255, 255, 255);
}
