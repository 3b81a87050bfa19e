/*
 * Draws a text in a stretched frame with an arrow whose tip touches the target, or a bare note
 * without either. The constructor loads the images and the font once, and render() works out the
 * layout anew on each call. All its places are measured from the target's centre, before the
 * scaling to textScale, so sizes come in the images' own pixels.
 */
#include "minigames/falling/TutFrameRender.h"

#include "framework/Graphics.h"
#include "media/FontManager.h"
#include "media/graphic/Graphic.h"
#include "ui/widgets/JImageScale9.h"

#include <algorithm>

static constexpr float textScale = 0.6f;    // the field is drawn large

TutFrameRender::TutFrameRender() : frameImage(holdImage("tutorial/dialog_help_small.png"))
{
    // render() uses the Arrow value as the index, so this order has to match the enum.
    const char* const arrowNames[] = {
        "tutorial/dialog_help_arrow_left.png",
        "tutorial/dialog_help_arrow_right.png",
        "tutorial/dialog_help_arrow_up.png",
        "tutorial/dialog_help_arrow_down.png",
    };
    for (const char* name : arrowNames)
        arrowImages.push_back(holdImage(name));
    // Without a font manager the font stays null; render() then takes the text as having no size,
    // and the frame keeps its own.
    if (const FontManager* fonts = getFontManager())
        font = fonts->getFont("font");
}

void TutFrameRender::render(Arrow arrow, const std::string& text, const ofRectangle& target, float arrowAt) const
{
    const ScalingImage* arrowImage = arrowImages[arrow].get();
    const ofRectangle arrowSize = ImageRegion::fromImage(arrowImages[arrow].get()).rect;
    const ImageRegion frame = ImageRegion::fromImage(frameImage.get());
    const ofRectangle textSize = font ? font->getStringBoundingBox(text) : ofRectangle();

    // The frame covers the arrow's base by a part of its own size.
    constexpr float overlap = 0.145f;
    // The frame grows with the text but never gets smaller than its image. For an image 300 wide,
    // a text of 100 asks for 225 and the width stays 300, while a text of 200 makes it 350.
    const float width = std::max(frame.rect.width, frame.rect.width / 3 + textSize.width * 1.25f);
    const float height = std::max(frame.rect.height, frame.rect.height / 3 + textSize.height * 1.25f);
    // Puts the near edge of the arrow, not its middle, at the part arrowAt: in a frame 400 wide
    // with an arrow 40 wide, 0.08 gives x = -52, so the arrow begins 32 from the frame's left.
    const float x = -(width * arrowAt + arrowSize.width / 2), y = -(height * arrowAt + arrowSize.height / 2);
    // Both lists go by Arrow as well. For Down, with an arrow 50 high and a frame 200 high, the
    // frame reaches from -221 to -21 and the arrow from -50 to 0, so they overlap by 29.
    const ofPoint framePlaces[] = {
        {arrowSize.width - width * overlap, y},
        {-arrowSize.width - width * (1 - overlap), y},
        {x, arrowSize.height - height * overlap},
        {x, -arrowSize.height - height * (1 - overlap)},
    };
    const ofPoint arrowPlaces[] = {
        {0, -arrowSize.height / 2},
        {-arrowSize.width, -arrowSize.height / 2},
        {-arrowSize.width / 2, 0},
        {-arrowSize.width / 2, -arrowSize.height},
    };
    const ofPoint place = framePlaces[arrow];

    ofPushMatrix();
    ofTranslate(target.getCenter().x, target.getCenter().y);
    ofScale(textScale, textScale);
    ofSetColor(255, 255, 255);
    if (frame.image)
        drawNinePatch(frame, {place.x, place.y, width, height});
    if (arrowImage)
        arrowImage->draw(arrowPlaces[arrow].x, arrowPlaces[arrow].y);
    graphic::RenderedText words(font, text);
    words.setColor(105, 50, 1, 255);
    words.setPosition(place + ofPoint{width / 2, height / 2});
    words.draw();
    // The colour isn't part of the matrix stack, so it is set back to white by hand to keep later
    // images untinted.
    ofSetColor(255, 255, 255);
    ofPopMatrix();
}

void TutFrameRender::renderNote(const std::string& text, const ofPoint& center) const
{
    ofPushMatrix();
    ofTranslate(center.x, center.y);
    ofScale(textScale, textScale);
    graphic::RenderedText words(font, text);
    words.setColor(201, 214, 250, 255);
    words.draw();
    ofSetColor(255, 255, 255);
    ofPopMatrix();
}
