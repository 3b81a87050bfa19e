#pragma once

#include "core/Geometry.h"
#include "ui/WidgetPointer.h"

#include <string>
#include <vector>

class TutorialArrow;

// Where an arrow points; it stands on the other side of its target. The second word says where its text is. Each has a
// file of its own: "tutorial/tutorial_arrow_left_down.xml".
enum class TutorialDirection
{
    Up,
    Left,
    Right,
    Down,
    DownLeft,
    DownRight,
    UpLeft,
    UpRight,
    LeftUp,
    LeftDown,
    RightUp,
    RightDown
};

TutorialDirection parseTutorialDirection(const std::string& name);    // "left_down"; Left for any other text

// The arrows of one tutorial, known by their ids. A target has a say in its arrow with its properties "tut_no_show",
// "tutorial_file" for another look, "tut_offset" and "tutorial_direction".
class TutorialPopup
{
public:
    // In the current screen, at a place of it. Nowhere (a rectangle of zeros): hidden.
    void showArrowAt(const std::string& arrowId, const std::string& textKey, TutorialDirection direction,
                     const ofRectangle& rect, const ofPoint& point = {}, const Widget* target = nullptr);
    // In the current screen, at a widget; without one it is hidden.
    void showArrowAtWidget(const std::string& arrowId, const std::string& textKey, TutorialDirection direction,
                           const Widget* widget, const ofPoint& point = {});
    void showArrowForWidget(const std::string& arrowId, const std::string& textKey, const Widget* widget,
                            const ofPoint& point = {});    // the widget says in which direction
    // As a part of the widget, which it follows.
    void showArrowInWidget(const std::string& arrowId, const std::string& textKey, TutorialDirection direction,
                           Widget& widget, const ofPoint& point = {});
    void removeArrows();

private:
    TutorialArrow* findArrow(const std::string& arrowId) const;
    void hideArrow(const std::string& arrowId);
    TutorialArrow& prepareArrow(const std::string& arrowId, const std::string& textKey, TutorialDirection direction,
                                Widget& parent, const Widget* target);

    std::vector<WidgetPointer<TutorialArrow>> arrows;    // each belongs to the widget that it is in
};
