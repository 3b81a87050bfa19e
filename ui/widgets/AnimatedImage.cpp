/*
 * Plays a row of frames by passing the current frame's picture to the image base class. Loading
 * the layout fills the row, and a synchronous loadResources fetches the pictures; an asynchronous
 * one merely preloads them. From then on update moves time forward and changes the frame.
 */
#include "ui/widgets/AnimatedImage.h"

#include "core/DataPath.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "media/ImageLoaderThread.h"

#include <algorithm>

// The unit is what follows the last digit or point: "0.5s" splits after 3 characters and gives
// 500, while "5x" has an unknown unit and gives 100.
double parseDurationMs(const std::string& text)
{
    const std::string trimmed = trimString(text);
    const size_t unitStart = trimmed.find_last_of("0123456789.") + 1;    // 0 without a number
    const std::string unit = trimString(trimmed.substr(unitStart));
    const double number = ofToFloat(trimmed);
    if (unitStart > 0 && (unit.empty() || unit == "s"))
        return number * 1000;
    return unitStart > 0 && unit == "ms" ? number : 100;
}

void AnimatedImage::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JImage::loadFromXml(basePath, element);
    if (!element)
        return;

    double duration = parseDurationMs(getXmlAttribute(element, "duration"));
    // A positive fps beats duration: 20 makes 50 ms. A frame's own duration beats both.
    if (const float perSecond = getXmlAttributeFloat(element, "fps"); perSecond > 0)
        duration = 1000 / perSecond;
    loop = getXmlAttributeInt(element, "loop", 1) != 0;
    // Without the attribute `playing` keeps its value.
    playing = getXmlAttributeInt(element, "stopped", !playing) == 0;
    for (auto* frame : getXmlChildren(element, "Frame"))
        if (const char* path = frame->Attribute("image"))
        {
            const char* own = frame->Attribute("duration");
            frames.push_back({resolveDataPath(basePath, path), own ? parseDurationMs(own) : duration, {}});
        }
}

void AnimatedImage::loadResources(bool asynchronous)
{
    JImage::loadResources(asynchronous);
    for (Frame& frame : frames)
    {
        if (asynchronous)
            preloadImage(frame.path, priority);
        else
            frame.image = holdImage(frame.path);
    }
    elapsed = 0;
}

void AnimatedImage::unloadResources()
{
    // The base class was given a bare pointer to a frame's picture, so it has to let go before the
    // frames release theirs.
    if (!frames.empty())
        clearImage();
    for (Frame& frame : frames)
        frame.image.reset();
    JImage::unloadResources();
}

void AnimatedImage::willAppear()
{
    Widget::willAppear();
    showFrame(0);
}

void AnimatedImage::restart()
{
    elapsed = 0;
    showFrame(0);
    playing = true;
}

void AnimatedImage::showFrame(size_t index)
{
    if (index >= frames.size())
        return;
    currentFrame = index;
    setImage(frames[index].image.get());
}

void AnimatedImage::update(double elapsedMs)
{
    advance(elapsedMs);
    Widget::update(elapsedMs);
}

// With frames of 100 ms, 250 ms takes two steps and leaves 50 ms on frame 2. Without loop the last
// frame stays and `playing` ends.
void AnimatedImage::advance(double elapsedMs)
{
    if (frames.empty())
        return clearImage();

    const double shortest = 1;    // a frame without a proper duration shows for one update
    elapsed += playing ? elapsedMs : 0;
    while (playing && elapsed > frames[currentFrame].duration)
    {
        elapsed -= std::max(frames[currentFrame].duration, 0.0);
        playing = loop || currentFrame + 1 < frames.size();
        if (playing)
            showFrame((currentFrame + 1) % frames.size());
        // A frame of duration 0 takes nothing from `elapsed`, so the loop would not end if the
        // rest were kept.
        if (frames[currentFrame].duration < shortest)
            elapsed = 0;
    }
}
