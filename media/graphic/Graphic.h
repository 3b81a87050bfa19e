#pragma once

#include "core/Geometry.h"
#include "core/PropertyContainer.h"
#include "media/MarkupText.h"

#include <string>
#include <vector>

class ScalingImage;
class ScalingFont;

namespace graphic
{

class Effector;

// Something in a scene: it moves, has children, and effectors that animate it. Lighter than a widget.
class Graphic : public im::PropertyContainer
{
public:
    Graphic() = default;
    Graphic(const Graphic&) = delete;
    Graphic& operator=(const Graphic&) = delete;
    ~Graphic() override;    // with its effectors and children

    void setAlpha(int alpha);    // 0..255
    virtual void setColor(int r, int g, int b, int a);
    void setScale(float scale);
    void setScaleX(float scale);
    void setScaleY(float scale);
    virtual void setPosition(const ofPoint& centre);
    void setTopLeft(const ofPoint& corner);    // of the scaled rectangle
    void setOffset(const ofPoint& offset);     // added when drawing
    ofPoint getOffset() const;
    void setRotation(float radians);    // kept in [0, 2 pi)
    virtual int getWidth() const;       // unscaled, whole units
    virtual int getHeight() const;
    virtual void draw();
    virtual void drawSelf();               // around (0, 0)
    virtual void update(float seconds);    // children (those marked are deleted), then effectors

    void addEffector(Effector* effector);    // target set, appended, stepped once
    void runEffector(Effector* effector);    // in place of all others
    void updateEffectors(float seconds);     // finished ones go; ones added meanwhile are reached in the same pass
    void clearEffectors();                   // deletes those flagged as owned
    void finishEffectors();                  // in steps of 0.01 s; those that never finish are dropped
    bool areEffectorsFinished() const;       // true for none
    bool containsPoint(float x, float y) const;    // in the scaled rectangle; rotation plays no part

    ofPoint position, topLeft, offset;
    float rotation = 0, scaleX = 1, scaleY = 1;
    ofColor color;
    int z = 0;    // children below 0 are drawn before drawSelf
    bool markedForRemoval = false;
    std::vector<Graphic*> children;    // owned
    std::vector<Effector*> effectors;

private:
    void placeCorner();
    void dropEffector(Effector* effector);

    int updates = 0;                   // of effectors, under way
    std::vector<Effector*> dropped;    // meanwhile: one may clear the list that it stands in
};

class BaseRenderedImage : public Graphic
{
public:
    virtual ScalingImage* getImage() const = 0;
};

class RenderedImage : public BaseRenderedImage
{
public:
    explicit RenderedImage(ScalingImage* image = nullptr);    // not owned
    ScalingImage* getImage() const override;
    int getWidth() const override;
    int getHeight() const override;
    void drawSelf() override;

private:
    ScalingImage* image;
};

// Lines centred round the position.
class RenderedText : public Graphic
{
public:
    RenderedText(ScalingFont* font, const std::string& text);
    int getWidth() const override;
    int getHeight() const override;
    void drawSelf() override;

    std::string text;

protected:
    ScalingFont* font;
    std::vector<TextRun> runs;
};

// A single line.
class StupidText : public RenderedText
{
public:
    using RenderedText::RenderedText;
};

// A text in a box, from its top left.
class WrappedText : public RenderedText
{
public:
    WrappedText(const std::string& text, ScalingFont* font);
    void setFrame(float x, float y, float width, float height);    // a size not above 0 is unbounded
    int getWidth() const override;
    int getHeight() const override;
    void drawSelf() override;

    int lineHeight;    // starts as the font's

private:
    void layOut();

    ofRectangle frame;
    std::string laidOutText;
    int laidOutHeight = 0;
};

class GraphicsContainer
{
public:
    virtual ~GraphicsContainer();    // deletes all
    void add(Graphic* graphic);      // owned from now on
    void update(float seconds);      // then deletes those that have finished effectors and property key 0
    void drawAll();
    void findByProperty(std::vector<Graphic*>& found, int key, const std::string& value) const;
    void remove(Graphic* graphic);    // deletes it
    std::vector<Graphic*> graphics;
};

}
