#pragma once

#include "hog/scene/HOGImageMask.h"
#include "hog/scene/HOGLayer.h"

#include <memory>
#include <string>

class JImage;

// "image_layer": shows one picture; a tap on what it shows is told as "e_clicked_item".
// <Layer name="key" path="key" mask="key_mask" x="1060" y="300"/>: files without an ending are PNG, and lie beside the
// file of the scene. Without a mask the picture itself tells where it can be tapped. With by_rect="1" it is tapped
// anywhere in its rectangle, with transparent="1" nowhere.
class HOGImageLayer : public HOGLayer
{
public:
    using HOGLayer::HOGLayer;

    void loadLayer(const TiXmlElement* element, const std::string& basePath) override;
    void resetPlacement() override;
    bool touchDown(const ofPoint& point) override;
    void unloadResources() override;

    bool showHintEffect();    // a glow that goes by itself; whether it has begun
    bool hasHintEffect();

private:
    bool isHit(const ofPoint& local);
    void readMask();

    bool transparent = false;
    bool byRect = false;
    std::string maskPath;
    JImage* renderer = nullptr;    // child
    std::unique_ptr<IHOGMask> mask;
};

// The picture that a scene names, in the picture folder. "" for one that would lie elsewhere.
std::string resolveLayerImagePath(const std::string& basePath, const std::string& path);
