#pragma once

#include "game/state/Game.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/JButton.h"

#include <string>
#include <vector>

class BaseElementImage;
class BaseGroupLandscapeGameWidget;
class GroupImage;

// An open group: its button, which closes it again, its picture and its elements. Children of the layout:
// "group_placeholder" where the button stands, "group_sketch" for the picture, the text "group_name" and "group_frame"
// around the elements. Everything but the first may be missing.
class BaseGroupLandscapeWidgetElements : public Widget, public JButtonDelegate
{
public:
    using ElementList = std::vector<Game::ElementInfo*>;

    explicit BaseGroupLandscapeWidgetElements(const std::string& name = "") : Widget(name) {}

    void setGroup(const std::string& name);    // "": none
    const std::string& getGroup() const { return group; }
    const ElementList& getElementList() const { return elements; }    // those still to be found first
    static std::string getSketchPath(const std::string& group);       // "" for none
    ofRectangle getPlaceholderRect();                                 // of the group's button, in this widget

    // Times are milliseconds.
    void playOpenEffect(double duration);
    void playCloseEffect(double duration);
    void playOpenWithElementEffect(const std::string& element, double duration, double delay);    // only it remains
    bool isAnimating() const { return !effects.isFinished(); }

    // The element that a dragged copy covers most, and how much of it; null when it covers none.
    virtual BaseElementImage* findElementUnder(Widget* copy, float& ratio) = 0;
    BaseElementImage* findElement(const std::string& elementName) const;
    BaseElementImage* findElementImage(const std::string& elementName) const;    // the first that has it in its name

    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool touchDown(const ofPoint& point) override;
    void buttonClicked(JButton* button) override;

    WidgetPointer<BaseGroupLandscapeGameWidget> delegate;

protected:
    virtual void buildElements() = 0;    // an icon for each element, for addImage
    void addImage(Widget& place, std::unique_ptr<Widget> icon);
    std::vector<Widget*> getImages() const;

private:
    using Steps = std::vector<std::unique_ptr<Effector>>;

    void refreshElementList();
    void showSketch();
    void showGroup();
    void releaseImages();
    std::vector<Widget*> getMovingParts();    // icons, picture and frame
    std::unique_ptr<Effector> moveParts(bool open, double duration);
    std::unique_ptr<EffectorGroup> fadeParts(float from, float to, double duration, const Widget* except = nullptr);
    std::unique_ptr<Effector> announceSketch(const std::string& event, double delay);
    void play(Steps steps);

    std::string group;
    bool isSketchMissing = false;    // it is being loaded
    ElementList elements;
    WidgetPointer<GroupImage> groupImage;
    std::vector<WidgetPointer<Widget>> icons;    // in their places
    EffectorGroup effects;
};
