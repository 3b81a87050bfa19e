#include "game/widgets/GroupImage.h"

#include "core/Xml.h"
#include "framework/Graphics.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"
#include "game/widgets/NewCountImage.h"
#include "ui/LayoutManager.h"

#include <algorithm>
#include <cmath>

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
    willAppear();
}

void GroupImage::loadResources(bool asynchronous)
{
    JButton::loadResources(asynchronous);
    const GroupImagesManager* groups = getGroupImages();
    if (asynchronous || !groups)
        return;
    setImageRef(groups->getGroupImage(groupName));
    groupColor = groups->getColor(groupName);

    const LayoutManager* layouts = getLayoutManager();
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
    if (showBadge && badge->imagePath != badgeImage)
    {
        badge->setImagePath(badgeImage);
        markLayoutDirty();
    }
    JButton::update(elapsedMs);
}

void GroupImage::layoutChildren()
{
    JButton::layoutChildren();
    badge->fitToImage(true);

    // It shrinks with the picture and stays in its upper right corner.
    const ofRectangle& original = getOriginalRect();
    const ofPoint full =
        original.width > 0 && original.height > 0 ? ofPoint{original.width, original.height} : getFullSize();
    const ofRectangle& bounds = getBounds();
    if (full.x <= 0 || full.y <= 0)
        return;
    ofPoint scale = {bounds.width / full.x, bounds.height / full.y};
    ofPoint corner = {bounds.width, 0};
    if (contentMode == AspectFit)    // the picture may be smaller than its place, and the badge is as round as ever
    {
        scale.x = scale.y = std::min(scale.x, scale.y);
        corner = {(bounds.width + full.x * scale.x) / 2, (bounds.height - full.y * scale.y) / 2};
    }
    const float width = badge->getRect().width * scale.x, height = badge->getRect().height * scale.y;
    badge->setRect({corner.x - width, corner.y, width, height});
}

// Drawing

void GroupImage::drawContent()
{
    JButton::drawContent();
    if (showHalo && halo)
        drawHalo();
}

void GroupImage::drawHalo() const
{
    const ofPoint full = getFullSize();
    if (full.x <= 0 || full.y <= 0)
        return;
    const ofRectangle& bounds = getBounds();
    const ofPoint scale = {bounds.width / full.x, bounds.height / full.y};
    const float strongest = (groupColor >> 24) / 255.0f;
    const float alpha = std::clamp((std::min(scale.x, scale.y) - 0.8f) / 0.2f, 0.0f, strongest);
    const float width = halo->getWidth() * scale.x, height = halo->getHeight() * scale.y;
    ofSetHexColor((groupColor & 0xFFFFFF) | static_cast<uint32_t>(alpha * 255) << 24);
    halo->draw((bounds.width - width) / 2, (bounds.height - height) / 2, width, height);
}
