#include "ui/Layout.h"

#include "core/Application.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "media/sound/MusicManager.h"
#include "ui/Screens.h"
#include "ui/widgets/JButton.h"

#include <algorithm>
#include <utility>

Layout::Layout()
{
    setRect(ScreenMetrics::instance().getDesignRect());
}

Layout::~Layout()
{
    dialogManager.closeAll();
}

void Layout::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    setRect(ScreenMetrics::instance().getDesignRect());
    Widget::loadFromXml(basePath, element);
    playList = getXmlAttribute(element, "play_list", playList);
}

void Layout::willAppear()
{
    Widget::willAppear();
    MusicManager* music = getMusicManager();
    if (!playList.empty() && music)
        music->setPlayList(playList);
}

void Layout::didDisappear()
{
    dialogManager.finishPrevious();    // its answer is not to wait until the screen is shown again
    Widget::didDisappear();
}

void Layout::update(double elapsedMs)
{
    dialogManager.update(elapsedMs);
    Widget::update(elapsedMs);
}

std::string Layout::takePendingLayoutName()
{
    return std::exchange(pendingLayoutName, "");
}

void Layout::onBack()
{
    JButton* button = findChildOf<JButton>("back_main");
    if (!button)
        button = findChildOf<JButton>("back");

    const Layout* current = getCurrentLayout();
    if (!button || (current && current->layoutId == "MainMenu"))
        Application::instance()->confirmExitGame();
    if (button)
        button->click();
}

// Modal widgets

void Layout::showModal(Widget* widget, DialogTag)
{
    if (!widget || getParent())
        return;
    const int aboveMessageBoxShades = 2001;
    addChild(widget, aboveMessageBoxShades, true);
    modalWidgets.push_back(widget);
}

void Layout::hideModal(Widget* widget, DialogTag)
{
    const auto shown = std::find_if(modalWidgets.begin(), modalWidgets.end(),
                                    [&](const auto& modal) { return widget && modal.get() == widget; });
    if (shown == modalWidgets.end())
        return;
    modalWidgets.erase(shown);
    widget->removeFromParent();
}

Widget* Layout::getTopModal() const
{
    const auto top =
        std::find_if(modalWidgets.rbegin(), modalWidgets.rend(), [](const auto& modal) { return !!modal; });
    return top == modalWidgets.rend() ? nullptr : top->get();
}

static ofPoint toParentOf(const Widget& widget, const ofPoint& point)
{
    const Widget* parent = widget.getParent();
    return parent ? parent->getGlobalTransform().invert().transformPoint(point) : point;
}

bool Layout::touchDown(const ofPoint& point)
{
    Widget* modal = getTopModal();
    return modal ? modal->touchDown(toParentOf(*modal, point)) : Widget::touchDown(point);
}

bool Layout::touchMoved(const ofPoint& point)
{
    Widget* modal = getTopModal();
    return modal ? modal->touchMoved(toParentOf(*modal, point)) : Widget::touchMoved(point);
}

bool Layout::touchUp(const ofPoint& point)
{
    Widget* modal = getTopModal();
    return modal ? modal->touchUp(toParentOf(*modal, point)) : Widget::touchUp(point);
}

bool Layout::touchUpDirect(const ofPoint& point)
{
    return Widget::touchUp(point);
}

void Layout::touchCancelled(const ofPoint& point)
{
    if (Widget* modal = getTopModal())
        modal->touchCancelled(toParentOf(*modal, point));
    else
        Widget::touchCancelled(point);
}

bool Layout::mouseMoved(const ofPoint& point)
{
    Widget* modal = getTopModal();
    return modal ? modal->mouseMoved(toParentOf(*modal, point)) : Widget::mouseMoved(point);
}

bool Layout::mouseScrolled(const ofPoint& delta)
{
    Widget* modal = getTopModal();
    return modal ? modal->mouseScrolled(delta) : Widget::mouseScrolled(delta);
}
