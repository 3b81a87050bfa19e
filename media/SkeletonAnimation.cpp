/*
 * Poses a figure by laying the keyed changes of one chosen animation over the rest poses of a bone
 * tree, then draws the bones' pictures. load reads the bones before the animations, play picks
 * one, update moves the time, and draw works out the poses afresh from it. Without a chosen
 * animation the figure stands at rest.
 */
#include "media/SkeletonAnimation.h"

#include "core/Log.h"
#include "core/Xml.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

#include <algorithm>
#include <cmath>

bool SkeletonAnimation::load(const std::string& path)
{
    bones.clear();
    animations.clear();
    // It points into animations, which has just been emptied.
    current = nullptr;
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return false;

    std::unordered_map<std::string, int> numbers;
    const auto findBone = [&](const TiXmlElement* element, const std::string& attribute)
    {
        const std::string name = getXmlAttribute(element, attribute);
        const auto found = numbers.find(name);
        if (found != numbers.end())
            return found->second;
        if (!name.empty())
            ofLog(OF_WARNING, "%s:%d: no bone \"%s\" stands before this", path, element->Row(), name);
        return -1;
    };

    const TiXmlElement* root = document.RootElement();
    for (auto* bone : getXmlChildren(root, "Bone"))
    {
        // Looked up before this bone gets its number, so a parent's number is always lower than
        // its child's and the recursion in enterBone comes to an end.
        const int parent = findBone(bone, "parent");
        numbers[getXmlAttribute(bone, "name")] = bones.size();
        bones.push_back(
            {parent, readPose(bone), holdImage(getXmlAttribute(bone, "image")), getXmlAttributePoint(bone, "pivot")});
    }
    for (auto* element : getXmlChildren(root, "Animation"))
    {
        Animation& animation = animations[getXmlAttribute(element, "name")];
        animation.duration = getXmlAttributeFloat(element, "duration");
        // One track for each bone, empty if it has no keys, because getChange indexes by bone
        // number.
        animation.tracks.resize(bones.size());
        for (auto* track : getXmlChildren(element, "Track"))
        {
            const int bone = findBone(track, "bone");
            if (bone < 0)
                continue;
            for (auto* key : getXmlChildren(track, "Key"))
                animation.tracks[bone].push_back({getXmlAttributeFloat(key, "time"), readPose(key)});
        }
    }
    return true;
}

SkeletonAnimation::Pose SkeletonAnimation::readPose(const TiXmlElement* element)
{
    return {{getXmlAttributeFloat(element, "x"), getXmlAttributeFloat(element, "y")},
            getXmlAttributeFloat(element, "rotation"),
            getXmlAttributeFloat(element, "scale", 1)};
}

bool SkeletonAnimation::play(const std::string& animation, bool loop)
{
    const auto found = animations.find(animation);
    if (found == animations.end())
        return false;
    current = &found->second;
    looping = loop;
    time = 0;
    return true;
}

void SkeletonAnimation::update(double elapsedMs)
{
    if (!current)
        return;
    time += elapsedMs / 1000;
    if (looping && current->duration > 0)
        time = std::fmod(time, current->duration);
}

SkeletonAnimation::Pose SkeletonAnimation::getChange(size_t bone) const
{
    if (!current || current->tracks[bone].empty())
        return {};
    const std::vector<Key>& keys = current->tracks[bone];
    // Needs the keys in rising time; load keeps them in the file's order. Before the first key and
    // after the last, that key's change holds.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin())
        return next->change;
    const Key& before = *std::prev(next);
    if (next == keys.end())
        return before.change;

    // The divisor is above 0, since next is later than time and before is not. Keys at 1 and 3 s
    // give 0.25 at 1.5 s.
    const float part = (time - before.time) / (next->time - before.time);
    return {lerpPoint(before.change.position, next->change.position, part),
            std::lerp(before.change.rotation, next->change.rotation, part),
            std::lerp(before.change.scale, next->change.scale, part)};
}

void SkeletonAnimation::draw()
{
    ofPushMatrix();
    ofScale(flipX ? -1 : 1, flipY ? -1 : 1);
    for (size_t i = 0; i < bones.size(); ++i)
    {
        const Bone& bone = bones[i];
        if (!bone.image)
            continue;
        // Each bone starts again from the figure's origin, since enterBone walks its whole chain
        // of parents.
        ofPushMatrix();
        enterBone(i);
        // Puts the picture's pivot on the bone's origin, about which it turns and scales.
        bone.image->draw(-bone.pivot.x, -bone.pivot.y);
        ofPopMatrix();
    }
    ofPopMatrix();
}

// From the figure's origin through all bones that carry this one.
void SkeletonAnimation::enterBone(size_t index) const
{
    const Bone& bone = bones[index];
    // Parents come first, so that their turn and scale also carry this bone's place.
    if (bone.parent >= 0)
        enterBone(bone.parent);

    const Pose change = getChange(index);
    const ofPoint place = (bone.rest.position + change.position) * ScreenMetrics::instance().contentScale;
    ofTranslate(place.x, place.y);
    ofRotateZ(bone.rest.rotation + change.rotation);
    ofScale(bone.rest.scale * change.scale, bone.rest.scale * change.scale);
}

void SkeletonAnimation::setFlip(bool x, bool y)
{
    flipX = x;
    flipY = y;
}
