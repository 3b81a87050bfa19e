/*
 * Ties a widget to a game element, by its info or by name alone, and passes presses on to a
 * delegate in the icon's own coordinates. The name is taken from the info again when the icon
 * appears; the fonts are dropped when it disappears.
 */
#include "game/widgets/BaseElementImage.h"

#include "core/JEvent.h"
#include "game/ElementImagesManager2.h"
#include "media/FontManager.h"

static std::string chooseWidgetName(const std::string& elementName, const std::string& widgetName)
{
    if (!widgetName.empty())
        return widgetName;
    return elementName.empty() ? "empty" : elementName;
}

BaseElementImage::BaseElementImage(const std::string& elementName, const std::string& widgetName)
    : Widget(chooseWidgetName(elementName, widgetName)), elementName(elementName)
{
}

// The info is kept as a pointer, so it must outlive the icon or be replaced in time.
BaseElementImage::BaseElementImage(const Game::ElementInfo* info, const std::string& widgetName)
    : Widget(widgetName), info(info), elementName(info ? info->name : "")
{
}

void BaseElementImage::setElementInfo(const Game::ElementInfo* newInfo)
{
    info = newInfo;
    elementName = info ? info->name : "";
    refresh();
}

void BaseElementImage::setElementName(const std::string& name)
{
    // Otherwise refresh() would put the old element's name back.
    info = nullptr;
    elementName = name;
    refresh();
}

void BaseElementImage::refresh()
{
    if (info)
        elementName = info->name;
}

ElementImagesManager2* BaseElementImage::getImagesManager() const
{
    return getElementImages();
}

void BaseElementImage::loadFonts()
{
    FontManager* fonts = getFontManager();
    // nameFont stands for both fonts: once it is set, neither is looked up again until
    // didDisappear() clears them.
    if (nameFont || !fonts)
        return;
    nameFont = fonts->getFont("small");
    smallNameFont = fonts->getFont("verysmall");
}

void BaseElementImage::willAppear()
{
    Widget::willAppear();
    refresh();
}

void BaseElementImage::didDisappear()
{
    nameFont = nullptr;
    smallNameFont = nullptr;
    Widget::didDisappear();
}

// Presses

bool BaseElementImage::touchDown(const ofPoint& point)
{
    if (!delegate || !containsPoint(point))
        return false;
    delegate->onElementPressed(this, toLocal(point));
    return true;
}

bool BaseElementImage::touchMoved(const ofPoint& point)
{
    if (!delegate)
        return false;
    // The place is not tested here, so a drag goes on outside the icon.
    delegate->onElementDragged(this, toLocal(point));
    return true;
}

bool BaseElementImage::touchUp(const ofPoint& point)
{
    if (!delegate)
        return false;
    delegate->onElementReleased(this, toLocal(point));
    // Asked again, because the delegate may have been taken away while it handled the release.
    if (delegate)
        sendJsonEvent("e_user_interaction", this);
    return true;
}

bool BaseElementImage::touchesBegan(const TouchMap& touches)
{
    // The delegate hears of the cancelled press before the widget handles the touches.
    if (delegate)
        delegate->onElementTouchCancelled(this);
    return Widget::touchesBegan(touches);
}

void BaseElementImage::touchesMoved(const TouchMap& touches)
{
    if (delegate)
        delegate->onElementTouchCancelled(this);
    Widget::touchesMoved(touches);
}

void BaseElementImage::touchesEnded(const TouchMap& touches)
{
    if (delegate)
        delegate->onElementTouchCancelled(this);
    Widget::touchesEnded(touches);
}
