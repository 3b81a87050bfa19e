#pragma once

#include "core/Factory.h"
#include "core/IUpdatable.h"
#include "core/StringStringProperty.h"
#include "ui/IColor.h"
#include "ui/InputRouting.h"
#include "ui/WidgetList.h"
#include "ui/WidgetPointer.h"
#include "ui/WidgetTransform.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class EventListener;
class JButtonDelegate;
class TiXmlElement;

// Everything on screen is a tree of widgets. A widget has a place in its parent, a colour that tints all below it, and
// children that are drawn above it in the order of their z. Screens come from layout files: see ui/WidgetXml.h.
// Lengths are design units, times milliseconds, points those of the parent. Main thread only.
class Widget : public im::FactoryObject, public IUpdatable, public IColor, public StringStringProperty
{
public:
    explicit Widget(const std::string& name = "");
    ~Widget() override;    // leaves its parent; deletes the children that it owns
    Widget(const Widget&) = delete;
    Widget& operator=(const Widget&) = delete;

    // Children. One that already has a parent is not added again; a null child only sorts.
    virtual void addChild(Widget* child, int z = 100, bool resort = true);
    virtual void removeChild(Widget* child);    // deletes it when it is owned or marked for removal
    virtual void loadFromXml(const std::string& basePath, const TiXmlElement* element);    // subclasses call it first
    virtual void loadDeferred(LoadQueue& queue);    // one step of loading ahead; queues the children

    // On and off the screen; each reaches the whole subtree. Overrides call the base.
    virtual void willAppear();    // loads what is still missing, evaluates show_if
    virtual void willDisappear();
    virtual void didAppear();
    virtual void didDisappear();    // gives the resources back

    virtual void drawContent() {}    // the widget's own picture, below its children
    virtual void draw();

    // Input. True: taken. A press goes to the topmost child that takes it; drags and the release follow it.
    virtual bool touchDown(const ofPoint& point);
    virtual bool touchMoved(const ofPoint& point);
    virtual bool touchUp(const ofPoint& point);
    virtual bool mouseMoved(const ofPoint& point);
    virtual bool mouseScrolled(const ofPoint& delta);
    virtual void touchCancelled(const ofPoint& point);
    virtual void resetTouches();
    virtual bool touchesBegan(const TouchMap& touches);
    virtual void touchesMoved(const TouchMap& touches);
    virtual void touchesEnded(const TouchMap& touches);
    void touchesCancelled(const TouchMap& touches);
    virtual void keyPressed(int key);
    virtual void keyReleased(int key);

    // Place and size
    virtual void setPosition(const ofPoint& position);
    virtual void setPositionXY(float x, float y);
    virtual ofPoint getPosition() const;
    void setRect(const ofRectangle& rect);    // tells the parent when the size changes
    const ofRectangle& getRect() const { return rect; }
    const ofRectangle& getOriginalRect() const { return originalRect; }    // as last read from a layout; no size: 0 x 0
    const ofPoint& getOriginalScale() const { return originalScale; }
    void setSize(const ofRectangle& size);    // width and height alone; pivot and parent stay as they are
    const ofRectangle& getBounds() const { return bounds; }    // (0, 0, width, height)

    // Visible: neither hidden by code nor by its condition. Hidden widgets are still updated.
    virtual void setVisible(bool visible);
    void setConditionVisible(bool visible);
    bool isVisible() const { return !hidden && !hiddenByCondition; }
    bool evaluateShowIf();

    // Direct children first, then, when recursive, the subtree of each. Null when nothing has that name.
    virtual Widget* findChild(std::string_view name, bool recursive = false);
    void setChildVisible(std::string_view name, bool visible);    // somewhere below; nothing when there is none
    virtual void setButtonDelegate(JButtonDelegate* delegate, bool recursive);    // of every JButton below this widget
    void setAlpha(float alpha);                                                   // 0 to 1
    float getAlpha() const;
    virtual const WidgetList& getChildren() const;
    virtual WidgetList& getChildren();

    virtual bool fitToChildren(bool visibleOnly);    // takes their extent as its size; whether that changed it
    virtual void onChildResized() {}
    virtual void loadResources(bool asynchronous) {}    // of this widget only; asynchronous: only asks for them
    virtual void unloadResources() {}
    virtual void layoutChildren();                          // places the anchored children
    bool isIntermediate() const { return intermediate; }    // as a screen: "back" never returns to it
    bool isReplaceable() const { return replaceable; }
    void setName(const std::string& name);

    virtual void beginDraw();    // matrix, colour and clip of the widget
    void endDraw();
    void removeMarkedChildren();
    virtual void takeButtonDelegate(JButtonDelegate* delegate) {}    // for setButtonDelegate: buttons do

    void update(double elapsedMs) override;    // the children, and what they leave to do: removal, new places
    uint32_t getColor() const override { return color; }
    void setColor(uint32_t argb) override { color = argb; }

    // Adds a child that this widget owns from now on.
    template <class T> T* adopt(std::unique_ptr<T> child, int z = 100)
    {
        T* adopted = child.release();
        adopted->ownedByParent = true;
        addChild(adopted, z, true);
        return adopted;
    }
    // The child of that name when it is a T.
    template <class T> T* findChildOf(std::string_view name, bool recursive = true)
    {
        return dynamic_cast<T*>(findChild(name, recursive));
    }

    const std::string& getName() const { return name; }
    Widget* getParent() const { return parent; }
    void removeFromParent();    // never deletes it
    void removeAllChildren();
    std::string getPath() const;    // names from the root down to this widget, each followed by "."

    bool setXmlFile(const std::string& path);    // read at the next appearance; whether it is another file
    void loadPendingXml();
    void loadXmlFile(const std::string& path);    // applies its root element at once
    const std::string& getXmlFile() const { return xmlFile; }
    bool isXmlLoaded() const { return xmlLoaded; }
    bool isOnScreen() const { return onScreen; }

    void markLayoutDirty() { layoutDirty = true; }    // place the children anew at the next update
    void fitToChildrenUpwards();                      // and the parents, as long as their size changes
    void setScale(float scale);
    Affine2D getGlobalTransform() const;    // from this widget's coordinates to those of its root
    ofPoint toLocal(const ofPoint& point) const { return transform.getMatrix().invert().transformPoint(point); }
    bool containsPoint(const ofPoint& point) const { return bounds.inside(toLocal(point)); }

    std::string getInheritedProperty(const std::string& key) const;    // of the nearest widget upwards that has it

    LinkAnchor linkAnchor;

    // Settings that layouts and owners write directly
    WidgetTransform transform;
    bool ownedByParent = false;       // deleted together with the parent or on leaving it
    bool markedForRemoval = false;    // the parent deletes it at its next update
    int z = 0;                        // sort with addChild(nullptr, 0, true) after changing it
    int anchor = 0;                   // see ui/Alignment.h
    bool horizontalFlow = true;       // anchored children share the width; else the height
    bool additiveBlending = false;
    bool intermediate = false;
    bool replaceable = false;
    std::string showIf;                  // condition, evaluated at every appearance
    std::vector<std::string> preload;    // screens to load once this one is shown
    enum ClipMode
    {
        NoClip,
        Unclipped,
        ClipToBounds,
        ClipToRect,
        ClipToScreen
    };    // Unclipped: leaves the parents' clip
    ClipMode clipMode = NoClip;
    ofRectangle clipRect;

    Widget* getPressedChild() const { return input.getCapturedChild(); }    // the one that took the press

protected:
    // Each from willAppear() on, until the widget has disappeared.
    void hearWhileShown(const std::vector<std::string>& events);    // for one that is an EventListener, too
    void answerWhileShown(const std::string& handlerName);          // for one that is a CommandHandler, too; "": not

    InputRouting input{*this};
    ofRectangle originalRect;
    ofPoint originalScale;

private:
    friend class WidgetXmlReader;
    template <class Call> void tellChildren(Call call);
    void layoutIfDirty();
    void applyClip();

    std::string name;
    Widget* parent = nullptr;
    WidgetList children;
    EventListener* hearing = nullptr;      // this widget, until it has disappeared
    std::vector<std::string> answersTo;    // as a CommandHandler
    ofRectangle rect;
    ofRectangle bounds;
    uint32_t color = 0xFFFFFFFF;
    std::string xmlFile;
    bool layoutDirty = true;
    bool hidden = false;
    bool hiddenByCondition = false;
    bool xmlLoaded = false;
    bool xmlPending = false;
    bool resourcesUnloaded = true;
    bool onScreen = false;
};
