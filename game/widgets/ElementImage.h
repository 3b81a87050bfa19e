#pragma once

#include "framework/ScalingImage.h"
#include "game/widgets/BaseElementImage.h"
#include "game/widgets/ElementFrameKind.h"
#include "media/MarkupText.h"

// An element as the player knows it: its picture in a globe, its name on the base. The frame follows the element's
// state in the game. Measures itself by the frame and can be drawn at any size.
class ElementImage : public BaseElementImage
{
public:
    explicit ElementImage(const std::string& elementName = "", const std::string& widgetName = "");
    explicit ElementImage(const Game::ElementInfo* info, const std::string& widgetName = "");

    void setFrameKind(int kind) { frameKind = kind; }    // shown from the next refresh on
    virtual void drawName();

    int getFrameKind() const { return frameKind; }
    void loadResources(bool asynchronous) override;
    void refresh() override;
    void drawContent() override;

private:
    void takeFrameSize();
    void chooseFrame();
    void compose();
    void layoutName(const ElementImagesManager2& images);
    void drawSubstrate() const;
    void drawLayer(const ImageRegion& layer, const ofPoint& position) const;

    ImageRegion border;
    ImageRegion icon;
    ImageRegion shadow;
    ImageRegion questOverlay;
    ImageRegion selectBorder;
    ImageRegion substrate;
    ofPoint iconPosition;
    std::vector<TextRun> label;    // the name, wrapped and in its place
    ScalingFont* labelFont = nullptr;
    uint32_t labelColor = 0xFFFFFFFF;
    int frameKind = SolidFrame;
    bool isComposed = false;
};
