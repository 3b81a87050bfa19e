/*
 * Draws an element in layers cut from shared images: substrate, shadow, frame, picture, name,
 * selection border and quest overlay. The constructors choose the frame and take its size as the
 * widget's own. The other regions and the name are looked up by compose at the first drawing
 * inside the window. chooseFrame marks them as stale, so the next drawing composes again. Without
 * an images manager the frame stays empty and nothing is drawn.
 */
#include "game/widgets/ElementImage.h"

#include "core/Device.h"
#include "core/LocalizedText.h"
#include "framework/Batch.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "game/ElementImagesManager2.h"
#include "game/widgets/GroupImagesManager.h"
#include "ui/Alignment.h"

#include <algorithm>

// Two games of the family lay the colour of its group below an element.
static bool isSubstrateTinted()
{
    const std::string game = Device::instance()->getGameID();
    return game == "Quorvlund" || game == "Quorvtam";
}

ElementImage::ElementImage(const std::string& elementName, const std::string& widgetName)
    : BaseElementImage(elementName, widgetName)
{
    takeFrameSize();
}

ElementImage::ElementImage(const Game::ElementInfo* info, const std::string& widgetName)
    : BaseElementImage(info, widgetName)
{
    takeFrameSize();
}

// Only the constructors take the size. A later refresh may choose another frame but leaves the
// bounds as they are, so a size set from outside survives.
void ElementImage::takeFrameSize()
{
    chooseFrame();
    setRect({0, 0, border.rect.width, border.rect.height});
}

void ElementImage::refresh()
{
    BaseElementImage::refresh();
    chooseFrame();
}

void ElementImage::loadResources(bool asynchronous)
{
    const ElementImagesManager2* images = getImagesManager();
    if (asynchronous && images)
        images->preload(elementName);
}

void ElementImage::chooseFrame()
{
    const ElementImagesManager2* images = getImagesManager();
    if (!images)
        return;
    // Without a state in a game the kind given to setFrameKind stays.
    if (info)
        frameKind = images->getElementStyle(*info);
    // The transparent kind borrows the solid frame for its measures only; drawContent leaves out
    // its border and shadow.
    border = images->getRectByIndex(frameKind == TransparencyFrame ? SolidFrame : frameKind);
    // The name's colour and text depend on the frame kind, so they must be laid out anew.
    isComposed = false;
}

// When it is first seen: of a long list most never are.
void ElementImage::compose()
{
    ElementImagesManager2* images = getImagesManager();
    if (isComposed || !images)
        return;
    isComposed = true;
    shadow = images->getRectByIndex(ElementImagesManager2::Shadow);
    selectBorder = images->getRectByIndex(ElementImagesManager2::SelectBorder);
    icon = images->getRect(elementName);
    substrate = isSubstrateTinted() ? images->getRectByIndex(ElementImagesManager2::Substrate) : ImageRegion{};
    questOverlay = info && info->quest ? images->getRect2(elementName) : ImageRegion{};

    // The globe takes the upper part of the frame, the base with the name the rest.
    iconPosition = {(border.rect.width - icon.rect.width) / 2, (border.rect.height - icon.rect.height) / 2 * 0.75f};
    layoutName(*images);
}

// Places the name below the picture. With a frame of 120 x 148 and a picture of 100 x 100 the
// margin is 10, and the name gets 104 x 32 at (9, 107).
void ElementImage::layoutName(const ElementImagesManager2& images)
{
    const ofRectangle& frame = border.rect;
    const float margin = std::max((frame.width - icon.rect.width) / 2, 0.0f);
    const float width = (icon.rect.width == 0 ? frame.width - 4 : icon.rect.width) + 4;
    float height = frame.height - icon.rect.height - 2 * margin;
    height = (height == 0 ? frame.height - 4 : height) + 4;
    const ofRectangle place = {(frame.width - width) / 2 + 1, margin + icon.rect.height - 3, width, height};

    loadFonts();
    label.clear();
    // The old runs are already cleared, so without a font no outdated name stays in the label.
    if (!nameFont)
        return;
    const std::string name = info ? images.getElementLabel(elementName, frameKind) : localizedText(elementName);
    int textHeight = 0;
    std::string text = fitMarkupText(name, nameFont, place.width, 0, nullptr, &textHeight);
    labelFont = nameFont;
    labelColor = images.getStyleColor(frameKind);
    // A name too high in the normal font is wrapped again in the small one. Its height is not
    // measured a second time.
    if (place.height < textHeight && smallNameFont)
    {
        labelFont = smallNameFont;
        text = fitMarkupText(name, smallNameFont, place.width, 0);
    }
    layoutMarkupText(labelFont, place, label, text, false, labelColor, 0, AlignCenter | AlignMiddle | AlignWhole);
}

void ElementImage::drawContent()
{
    const ElementImagesManager2* images = getImagesManager();
    // The state can change without a refresh, for example when a lock runs out, so each drawing
    // compares the kinds. This comes before the frame is read, because chooseFrame may replace it.
    if (info && images && images->getElementStyle(*info) != frameKind)
        chooseFrame();
    const ofRectangle& frame = border.rect;
    const float units = ScreenMetrics::instance().contentScale;
    // Leaving here before compose spares hidden elements the lookups and the text layout. The
    // bounds are multiplied by the content scale for the test against the window.
    if (frame.width <= 0 || frame.height <= 0 ||
        !isInWindow({0, 0, getBounds().width * units, getBounds().height * units}))
        return;
    compose();

    ofPushMatrix();
    // One factor for both directions keeps the proportions. Bounds of 60 x 74 around a frame of
    // 120 x 148 give 0.5; with other proportions the larger ratio wins and the frame goes beyond
    // the narrower side.
    const float scale = std::max(getBounds().width / frame.width, getBounds().height / frame.height);
    ofScale(scale, scale);
    drawSubstrate();
    // The substrate leaves the group's colour set, which would tint the layers that follow.
    ofSetColor(255, 255, 255);
    if (frameKind != TransparencyFrame)
    {
        drawLayer(shadow, {});
        drawLayer(border, {});
    }
    drawLayer(icon, iconPosition);
    drawName();
    // Back to white after the name, which is drawn in its own colour.
    ofSetColor(255, 255, 255);
    if (selected)
        drawLayer(selectBorder, {});
    drawLayer(questOverlay, {});
    ofPopMatrix();
}

void ElementImage::drawSubstrate() const
{
    // The colour comes from the element's group, so an image made from a name alone has no
    // substrate.
    const GroupImagesManager* groups = getGroupImages();
    if (!substrate.image || !info || !groups)
        return;
    ofSetHexColor(groups->getColor(info->group));
    substrate.image->drawSubsection({0, 0, border.rect.width, border.rect.height}, substrate.rect);
}

void ElementImage::drawName()
{
    if (labelFont)
        drawMarkupRuns(0, labelFont, labelColor, label);
}

void ElementImage::drawLayer(const ImageRegion& layer, const ofPoint& position) const
{
    // An empty region is a layer that this element does not have, such as the overlay outside a
    // quest.
    if (!layer.image)
        return;
    layer.image->drawSubsection({position.x, position.y, layer.rect.width, layer.rect.height},
                                flipRectangle(layer.rect));
}
