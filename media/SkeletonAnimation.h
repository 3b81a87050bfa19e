#pragma once

#include "core/Geometry.h"
#include "media/ImageManager.h"

#include <string>
#include <unordered_map>
#include <vector>

class TiXmlElement;

// A figure of pictures on moving bones.
class SkeletonAnimation
{
public:
    bool load(const std::string& path);
    bool play(const std::string& animation, bool loop);    // from its start; false for "" or an unknown name
    void update(double elapsedMs);                         // without loop the last state stays
    void draw();                                           // origin at (0, 0)
    void setFlip(bool x, bool y);

private:
    // Where a bone is, seen from its parent.
    struct Pose
    {
        ofPoint position;
        float rotation = 0, scale = 1;    // degrees
    };
    struct Bone
    {
        int parent = -1;    // stands before its children
        Pose rest;
        HeldImage image;
        ofPoint pivot;
    };
    struct Key
    {
        float time = 0;    // seconds
        Pose change;       // added to the bone's rest; the scale multiplies
    };
    struct Animation
    {
        float duration = 0;
        std::vector<std::vector<Key>> tracks;    // by bone
    };

    static Pose readPose(const TiXmlElement* element);
    Pose getChange(size_t bone) const;
    void enterBone(size_t bone) const;

    std::vector<Bone> bones;
    std::unordered_map<std::string, Animation> animations;
    const Animation* current = nullptr;
    bool looping = false;
    float time = 0;
    bool flipX = false, flipY = false;
};
