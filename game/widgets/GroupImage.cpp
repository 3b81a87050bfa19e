/*
 * Shows a group's picture as a button, with a badge for new elements and, if wanted, a halo and a
 * name. loadResources fetches the picture and colour by group name, and update chooses the badge
 * by the count in the current game. getPicturePlace tells where the picture really lies in the
 * bounds and at what scale; the badge and the name both follow it. The proportions of the full
 * size decide whether there is a name below.
 */
#include "game/widgets/GroupImage.h"

#include "core/LocalizedText.h"
#include "core/Xml.h"
#include "framework/FontSize.h"
#include "framework/Graphics.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"
#include "game/widgets/NewCountImage.h"
#include "media/FontManager.h"
#include "ui/LayoutManager.h"

#include <algorithm>
#include <cmath>

// Whole numbers, or 0 x 0 without a group images manager; callers that divide by it check for that
// first.
static ofPoint getFullSize()
{
    const GroupImagesManager* groups = getGroupImages();
    const ofPoint size = groups ? groups->getMaxSize() : ofPoint{};
    return {std::trunc(size.x), std::trunc(size.y)};
}

GroupImage::GroupImage(const std::string& group, const std::string& widgetName)
    : JButton(widgetName.empty() ? group : widgetName), groupName(group)
{
    options = 0;
    hoverable = false;
    sound.clear();
    badge = adopt(std::make_unique<JImage>("badge"), 0);
    const ofPoint size = getFullSize();
    setRect({0, 0, size.x, size.y});
}

void GroupImage::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JButton::loadFromXml(basePath, element);
    groupName = getXmlAttribute(element, "group", groupName);
    showBadge = getXmlAttributeInt(element, "show_badge", showBadge) != 0;
    showHalo = getXmlAttributeInt(element, "show_halo", showHalo) != 0;
}

void GroupImage::setGroupName(const std::string& name)
{
    if (name == groupName)
        return;
    // The widget disappears under the old name and appears under the new one, so that both halves
    // of the change see the group they belong to.
    willDisappear();
    didDisappear();
    groupName = name;
    willAppear();
    didAppear();
}

void GroupImage::copyFrom(const GroupImage& other)
{
    setGroupName(other.groupName);
    setRect(other.getRect());
    setAlpha(other.getAlpha());
    transform.setScale(other.transform.getScale());
    showHalo = other.showHalo;
    showBadge = other.showBadge;
    // Needed even after setGroupName, which returns at once when the group is the same.
    willAppear();
}

void GroupImage::loadResources(bool asynchronous)
{
    JButton::loadResources(asynchronous);
    const GroupImagesManager* groups = getGroupImages();
    // The asynchronous pass ends here; picture, colour and halo are set in the other one.
    if (asynchronous || !groups)
        return;
    setImageRef(groups->getGroupImage(groupName));
    groupColor = groups->getColor(groupName);

    const LayoutManager* layouts = getLayoutManager();
    // In landscape the halo stays empty, and drawContent then skips it even if showHalo is on.
    if (layouts && !layouts->isLandscape())
        halo = holdImage("interface/group_select.png");
    sound.clear();
}

void GroupImage::unloadResources()
{
    halo.reset();
    JButton::unloadResources();
}

// The badge

void GroupImage::update(double elapsedMs)
{
    const GameFlow* flow = gameFlow();
    const Game* game = flow ? flow->getCurrentGame() : nullptr;
    const std::string& badgeImage = getNewCountImage(game ? game->newElements.get(groupName) : 0);
    // Runs at each update, so the layout is marked only when the image really changes. Without a
    // game the count is 0.
    if (showBadge && badge->imagePath != badgeImage)
    {
        badge->setImagePath(badgeImage);
        markLayoutDirty();
    }
    JButton::update(elapsedMs);
}

GroupImage::PicturePlace GroupImage::getPicturePlace() const
{
    // Until the picture has a size of its own, the largest group size stands in for it.
    const ofRectangle& original = getOriginalRect();
    const ofPoint full =
        original.width > 0 && original.height > 0 ? ofPoint{original.width, original.height} : getFullSize();
    if (full.x <= 0 || full.y <= 0)
        return {};
    const ofRectangle place = findPlace(full.x, full.y);    // the picture may be smaller than its bounds
    return {place, {place.width / full.x, place.height / full.y}};
}

// It shrinks with the picture and stays in its upper right corner, or on the edge of the disc above the name.
void GroupImage::layoutChildren()
{
    JButton::layoutChildren();
    badge->fitToImage(true);
    const auto [picture, scale] = getPicturePlace();
    float width = badge->getRect().width * scale.x, height = badge->getRect().height * scale.y;
    // The test for the width also guards the division below.
    if (!hasNameBelow() || width <= 0)
        return badge->setRect({picture.x + picture.width - width, picture.y, width, height});

    // Above a name the badge is a quarter of the picture's width, but at least 28: a picture 200
    // wide gives 50, one 80 wide gives 28. The height grows by the same factor.
    const float readable = std::max(picture.width / 4, 28.0f) / width;
    width *= readable;
    height *= readable;
    // The badge is centred on its point: with a picture 200 wide at x = 0 the middle is at 168, so
    // a badge of 50 begins at 143.
    badge->setRect({picture.x + picture.width * badgeMiddle - width / 2,
                    picture.y + picture.height * 0.14f - height / 2, width, height});
}

// Drawing

void GroupImage::drawContent()
{
    JButton::drawContent();
    if (showHalo && halo)
        drawHalo();
    if (hasNameBelow())
        drawName();
}

bool GroupImage::hasNameBelow() const
{
    const ofPoint full = getFullSize();
    return full.y > full.x;
}

void GroupImage::drawName() const
{
    const FontManager* fonts = getFontManager();
    ScalingFont* font = fonts ? fonts->getFont("title") : nullptr;
    if (!font || groupName.empty())
        return;
    const std::string text = localizedText(groupName);
    const FontSize size(*font, namePlace.fontSize);
    // A name that is too wide gets a smaller font: 295 units in a place of 236 turn size 38 into
    // 30.4.
    if (const float width = font->stringWidth(text); width > namePlace.width)
        font->setSize(namePlace.fontSize * namePlace.width / width);

    const auto [picture, scale] = getPicturePlace();
    // The picture's corner is divided by the scale because ofScale multiplies it again. A corner
    // at 30 with scale 0.5 becomes 60, plus 120 is 180, and is drawn around 90.
    const float x = picture.x / scale.x + namePlace.middle.x - font->stringWidth(text) / 2;
    const float y = picture.y / scale.y + namePlace.middle.y - font->getLineHeight() / 2;
    ofPushMatrix();
    ofScale(scale.x, scale.y);
    // A half transparent dark copy, 3 units lower, lies under the bright text as its shadow.
    ofSetHexColor(0xA0070C24);
    font->drawString(text, x, y + 3);
    ofSetHexColor(0xFFFFF6E0);
    font->drawString(text, x, y);
    ofPopMatrix();
}

void GroupImage::drawHalo() const
{
    const ofPoint full = getFullSize();
    if (full.x <= 0 || full.y <= 0)
        return;
    const ofRectangle& bounds = getBounds();
    const ofPoint scale = {bounds.width / full.x, bounds.height / full.y};
    const float strongest = (groupColor >> 24) / 255.0f;
    // The halo fades with the size: nothing up to a scale of 0.8, half at 0.9, full at 1. The top
    // byte of the group's colour limits its strength.
    const float alpha = std::clamp((std::min(scale.x, scale.y) - 0.8f) / 0.2f, 0.0f, strongest);
    const float width = halo->getWidth() * scale.x, height = halo->getHeight() * scale.y;
    ofSetHexColor((groupColor & 0xFFFFFF) | static_cast<uint32_t>(alpha * 255) << 24);
    // Centred on the bounds, so a halo larger than the button reaches evenly beyond its edges.
    halo->draw((bounds.width - width) / 2, (bounds.height - height) / 2, width, height);
}
