#include "ui/dialogs/MessageBoxDebugCheat.h"

#include "core/Config.h"
#include "framework/Graphics.h"
#include "framework/ScalingFont.h"
#include "framework/ScreenMetrics.h"
#include "media/FontManager.h"

std::string MessageBoxDebugCheat::describeSetting(const std::string& key)
{
    return key + " = " + (isSecretSetting(key) ? "***" : config().getString(key));
}

MessageBoxDebugCheat::MessageBoxDebugCheat() : JMessageBox("message_box/message_box_debug_cheat.xml")
{
    setRect(ScreenMetrics::instance().getDesignRect());

    std::map<std::string, std::string> values;
    config().getValuesWithPrefix("", values);
    for (const auto& [key, value] : values)
        keys.push_back(key);
}

void MessageBoxDebugCheat::willAppear()
{
    JMessageBox::willAppear();
    if (closeButton)
        closeButton->setPositionXY(ScreenMetrics::instance().designWidth - closeButton->getRect().width, 0);
}

void MessageBoxDebugCheat::drawContent()
{
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    ofSetHexColor(0xFF000000);
    ofRect(0, 0, metrics.screenWidth, metrics.screenHeight);
    ofSetHexColor(0xFFFFFFFF);

    ScalingFont* font = getFontManager()->getFont("small");
    if (!font)
        return;
    const float lineHeight = 20;
    const ofPoint offset = scroll + drag;
    for (size_t i = 0; i < keys.size(); ++i)
    {
        const float y = offset.y + lineHeight * (i + 1);
        if (y <= -lineHeight || y >= metrics.designHeight)
            continue;
        font->drawString(describeSetting(keys[i]), offset.x, y);
    }
}

bool MessageBoxDebugCheat::touchDown(const ofPoint& point)
{
    if (!JMessageBox::touchDown(point))
    {
        pressPoint = lastPoint = point;
        velocity = {};
        dragging = true;
    }
    return true;
}

bool MessageBoxDebugCheat::touchMoved(const ofPoint& point)
{
    if (!dragging)
        return JMessageBox::touchMoved(point);
    drag = point - pressPoint;
    velocity = point - lastPoint;
    lastPoint = point;
    return true;
}

bool MessageBoxDebugCheat::touchUp(const ofPoint& point)
{
    if (!dragging)
        return JMessageBox::touchUp(point);
    dragging = false;
    scroll = scroll + drag;
    drag = {};
    return true;
}

void MessageBoxDebugCheat::update(double elapsedMs)
{
    if (!dragging)
    {
        velocity = velocity * static_cast<float>(1 / (elapsedMs * 0.01 + 1));
        scroll = scroll + velocity * static_cast<float>(elapsedMs * 0.05);
    }
    JMessageBox::update(elapsedMs);
}
