/*
 * Plays a film of composed pictures by turning elapsed time into a count of steps and looking up
 * the frame that covers it. load fills the frames and leaves the film stopped, so play must follow
 * before update moves it. A film without loop keeps drawing its last frame after its end.
 */
#include "media/SWFAnim.h"

#include "core/Xml.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

#include <algorithm>
#include <cmath>

bool SWFAnim::load(const std::string& path)
{
    frames.clear();
    playing = false;
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return false;

    const TiXmlElement* root = document.RootElement();
    stepsPerSecond = getXmlAttributeFloat(root, "fps", 25);
    for (auto* frame : getXmlChildren(root, "Frame"))
    {
        std::vector<Part> parts;
        for (auto* part : getXmlChildren(frame, "Part"))
            parts.push_back({holdImage(getXmlAttribute(part, "image")),
                             {getXmlAttributeFloat(part, "x"), getXmlAttributeFloat(part, "y")},
                             getXmlAttributeFloat(part, "rotation"),
                             getXmlAttributeFloat(part, "scale", 1),
                             getXmlAttributeFloat(part, "alpha", 1)});
        // The ends add up: repeats of 2 and 3 give 2 and 5. At least 1 keeps them rising, as the
        // search in draw needs.
        frames.push_back({getLength() + std::max(1, getXmlAttributeInt(frame, "repeat", 1)), std::move(parts)});
    }
    return !frames.empty();
}

void SWFAnim::play(bool loop)
{
    steps = 0;
    looping = loop;
    playing = true;
}

void SWFAnim::update(double elapsedMs)
{
    if (!playing)
        return;
    steps += elapsedMs / 1000 * stepsPerSecond;
    // fmod by a length of 0 would give NaN.
    if (looping && getLength() > 0)
        steps = std::fmod(steps, getLength());
}

void SWFAnim::draw(float x, float y)
{
    // The first end beyond steps wins: with ends 2 and 5, step 1.9 shows the first frame and 2.0
    // the second.
    auto frame = std::ranges::upper_bound(frames, steps, {}, &Frame::end);
    if (frame == frames.end())
    {
        if (frames.empty())
            return;
        --frame;    // the last one stays
    }

    const float contentScale = ScreenMetrics::instance().contentScale;
    for (const Part& part : frame->parts)
    {
        if (!part.image)
            continue;
        ofPushMatrix();
        ofTranslate((x + part.position.x) * contentScale, (y + part.position.y) * contentScale);
        ofRotateZ(part.rotation);
        ofScale(part.scale, part.scale);
        ofPushColorFactor(255, 255, 255, std::lround(part.alpha * 255));
        part.image->draw(0, 0);
        ofPopColorFactor();
        ofPopMatrix();
    }
}

bool SWFAnim::isFinished() const
{
    // A film that was not played counts as finished; a looping one in play does not.
    return !playing || (!looping && steps >= getLength());
}
