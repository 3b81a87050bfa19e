#pragma once

#include "media/ImageManager.h"

#include <string>
#include <vector>

class ScalingFont;

// Draws a text in a frame whose arrow points at something.
class TutFrameRender
{
public:
    enum Arrow    // where it points
    {
        Left,
        Right,
        Up,
        Down
    };

    TutFrameRender();
    // The arrow sits at the part `arrowAt` of the frame's edge, from its left or top.
    void render(Arrow arrow, const std::string& text, const ofRectangle& target, float arrowAt) const;
    void renderNote(const std::string& text, const ofPoint& center) const;    // without a frame

private:
    std::vector<HeldImage> arrowImages;    // in the order of Arrow
    HeldImage frameImage;
    ScalingFont* font = nullptr;
};
