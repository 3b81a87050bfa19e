#include "minigames/TileWidget.h"

#include "core/LocalizedText.h"
#include "framework/Graphics.h"
#include "game/ElementImagesManager2.h"
#include "media/FontManager.h"
#include "ui/Alignment.h"

#include <algorithm>

TileWidget::TileWidget(const std::string& elementName) : ElementWidget(elementName)
{
    setRect({0, 0, 64, 64});
}

void TileWidget::loadResources(bool)
{
    globe = holdImage("match/tile.png");
}

void TileWidget::unloadResources()
{
    globe = nullptr;
}

void TileWidget::refresh()
{
    BaseElementImage::refresh();
    ElementImagesManager2* images = getImagesManager();
    picture = images ? images->getRect(elementName) : ImageRegion{};

    const FontManager* fonts = getFontManager();
    font = fonts ? fonts->getFont("tile") : nullptr;
    if (!font)
        return;
    constexpr float nameWidth = 94;
    const std::string text = localizedText(elementName);
    layoutMarkupText(font, {}, name, text, false, 0, 0, AlignCenter | AlignMiddle);
    nameScale = std::min(1.0f, nameWidth / std::max(font->stringWidth(text, true), 1.0f));
}

void TileWidget::drawContent()
{
    constexpr float pictureScale = 0.79f;
    constexpr ofPoint pictureMiddle = {50, 37};    // that of the glyph in an icon

    ofPushMatrix();
    ofScale(0.5f, 0.5f);    // places are those in match/tile.svg
    ofSetColor(255, 255, 255);
    if (globe)
        globe->draw(0, 0);
    if (picture.image)
    {
        const ofPoint place = ofPoint{64, 55} - pictureMiddle * pictureScale;
        picture.image->drawSubsection(
            {place.x, place.y, picture.rect.width * pictureScale, picture.rect.height * pictureScale}, picture.rect);
    }
    if (showsName && font)
    {
        ofTranslate(64, 105);
        ofScale(nameScale, 1);
        drawMarkupRuns(0, font, 0xFFFFF6E0, name);
    }
    ofPopMatrix();
}
