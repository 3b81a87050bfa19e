#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/ProgressBar.h"

// "ProgressBarWidget": shows as much of its child "bar" as the value says, and the rest of its child "bkg". Set up by
// its properties: the children's names "bar" and "bkg", "dir" (N, E, S or W, towards which it fills), "val".
class ProgressBarWidget : public Widget, public ProgressBar, public EventListener
{
public:
    using Widget::Widget;

    void restoreImages();    // whole again

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;
    void onValueChanged() override;
    bool onEvent(const Event& event) override;    // {"min": 0, "max": 10, "val": 4}

private:
    enum Direction
    {
        North,
        East,
        South,
        West
    };
    struct ProgressBarPart
    {
        WidgetPointer<JImage> image;
        ImageRegion region;
        ofRectangle rect;
    };
    static Direction readDirection(const std::string& name);
    ProgressBarPart capture(const std::string& name);
    static void show(const ProgressBarPart& part, const ofRectangle& source, const ofRectangle& rect);
    static void crop(const ProgressBarPart& part, float share, Direction direction);

    ProgressBarPart background;
    ProgressBarPart bar;
    Direction direction = East;
    std::string eventName;
};
