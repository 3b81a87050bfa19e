#pragma once

#include "core/Geometry.h"

#include <memory>
#include <string>

class FontFace;

// Measures and draws in design units; \n starts a line; unknown characters take no room; kerning on. Letters are made
// when first drawn, at the size they have in the window.
class ScalingFont
{
public:
    bool load(std::shared_ptr<const std::string> fontFile, float size);    // a broken file leaves it as it was
    void setSize(float size);                                              // 0: the loaded size
    float getSize() const;
    float getLineHeight() const;    // at the size in use

    bool hasLetter(char32_t character) const;    // itself or a stand-in

    // Of the widest line. skipMarkup: colour tags take no room.
    float stringWidth(const std::string& text, bool skipMarkup = false) const;
    float textHeight(const std::string& text) const;    // lines x line height
    ofRectangle getStringBoundingBox(const std::string& text, float x = 0, float y = 0) const;

    void drawString(const std::string& text, float x, float y);    // (x, y): top left of the first line

private:
    std::shared_ptr<FontFace> face;
    float loadedSize = 0, size = 0;
};
