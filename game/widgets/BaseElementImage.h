#pragma once

#include "game/state/Game.h"
#include "ui/Widget.h"
#include "ui/widgets/Flip.h"

class BaseElementImage;
class ElementImagesManager2;
class ScalingFont;

// Decides what a press on an element means. The points are in the image's own coordinates.
class ElementImageDelegate
{
public:
    virtual ~ElementImageDelegate() = default;
    virtual void onElementPressed(BaseElementImage* image, const ofPoint& point) = 0;
    virtual void onElementDragged(BaseElementImage* image, const ofPoint& point) = 0;
    virtual void onElementReleased(BaseElementImage* image, const ofPoint& point) = 0;
    virtual void onElementTouchCancelled(BaseElementImage* image) {}
};

// A widget that stands for one element: for its state in a game, or only for its name.
class BaseElementImage : public Widget, public Flip
{
public:
    // Without a name of its own the widget is called like the element, or "empty".
    explicit BaseElementImage(const std::string& elementName = "", const std::string& widgetName = "");
    explicit BaseElementImage(const Game::ElementInfo* info, const std::string& widgetName = "");

    void setElementInfo(const Game::ElementInfo* newInfo);    // stays the game's; may be null
    virtual void setElementName(const std::string& name);     // from now on without a state in a game
    const Game::ElementInfo* getElementInfo() const { return info; }
    std::string getElementName() const { return elementName; }
    void assignElementName(const std::string& name) { elementName = name; }            // shown from the next refresh on
    void setDelegate(ElementImageDelegate* newDelegate) { delegate = newDelegate; }    // null: takes no presses
    void setSelected(bool on) { selected = on; }
    bool isSelected() const { return selected; }
    ScalingFont* getNameFont() const { return nameFont; }
    ScalingFont* getSmallNameFont() const { return smallNameFont; }
    virtual void refresh();    // after a change of the element
    ElementImagesManager2* getImagesManager() const;

    void willAppear() override;
    void didDisappear() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    bool touchesBegan(const TouchMap& touches) override;
    void touchesMoved(const TouchMap& touches) override;
    void touchesEnded(const TouchMap& touches) override;

protected:
    void loadFonts();

    const Game::ElementInfo* info = nullptr;
    ScalingFont* nameFont = nullptr;
    ScalingFont* smallNameFont = nullptr;
    std::string elementName;
    ElementImageDelegate* delegate = nullptr;
    bool selected = false;
};
