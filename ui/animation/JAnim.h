#pragma once

#include "core/Factory.h"
#include "core/Geometry.h"
#include "core/JsonDocument.h"
#include "ui/WidgetPointer.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

class TiXmlElement;

// What a widget looks like at one moment of an animation.
class JAniFrame : public im::FactoryObject
{
public:
    virtual void load(const TiXmlElement* element);
    // fraction: 0 at this frame, 1 at the next one (null: none). Only a frame of the same kind is moved towards.
    virtual void apply(Widget& widget, float fraction, const JAniFrame* next) = 0;
    virtual void rearm() {}    // a frame that acts once may do so again

    double time = 0;
};

// "ColorFrame"
class JColorFrame : public JAniFrame
{
public:
    void load(const TiXmlElement* element) override;
    void apply(Widget& widget, float fraction, const JAniFrame* next) override;

private:
    uint32_t color = 0;
};

// "PositionFrame"
class JPositionFrame : public JAniFrame
{
public:
    void load(const TiXmlElement* element) override;
    void apply(Widget& widget, float fraction, const JAniFrame* next) override;

private:
    ofPoint pos;
};

// "ScaleFrame"
class JScaleFrame : public JAniFrame
{
public:
    void load(const TiXmlElement* element) override;
    void apply(Widget& widget, float fraction, const JAniFrame* next) override;

private:
    ofPoint scale;
};

// "RotateFrame"
class JRotateFrame : public JAniFrame
{
public:
    void load(const TiXmlElement* element) override;
    void apply(Widget& widget, float fraction, const JAniFrame* next) override;

private:
    float angle = 0;
};

// A frame that does something once in each run.
class JOneShotFrame : public JAniFrame
{
public:
    void apply(Widget& widget, float fraction, const JAniFrame* next) final;
    void rearm() final { fired = false; }

protected:
    virtual void fire(Widget& widget) = 0;

private:
    bool fired = false;
};

// "EventFrame"
class JEventFrame : public JOneShotFrame
{
public:
    void load(const TiXmlElement* element) override;

protected:
    void fire(Widget& widget) override;

private:
    std::string id;
    std::unique_ptr<JsonDocument> data;
};

// "VisibleFrame"
class JVisibleFrame : public JOneShotFrame
{
public:
    void load(const TiXmlElement* element) override;

protected:
    void fire(Widget& widget) override;

private:
    bool visible = true;
};

// "SkeletonFrame": <SkeletonFrame cmd="play" param="idle 1 x"/>, <SkeletonFrame cmd="flip" param="1 0 x"/>
class JSkeletonFrame : public JOneShotFrame
{
public:
    void load(const TiXmlElement* element) override;

protected:
    void fire(Widget& widget) override;

private:
    int getNumber(size_t index) const;

    std::string cmd;
    std::vector<std::string> params;
};

// "Target": a widget of the current screen and its frames.
class JTarget : public im::FactoryObject
{
public:
    virtual void load(const TiXmlElement* element);
    virtual void apply(double time);
    void bind();
    void rearm();
    double getEnd() const { return frames.empty() ? 0 : frames.rbegin()->first; }

private:
    std::string name;    // "panel/title": each part is looked for anywhere below the one before
    WidgetPointer<Widget> widget;
    std::map<double, std::unique_ptr<JAniFrame>> frames;
};

// "Anim": targets that move along one line of time.
class JAnim : public im::FactoryObject
{
public:
    virtual void load(const TiXmlElement* element);
    virtual void update(double elapsedMs);    // in steps short enough to miss no frame
    void bind();                              // to the screen shown now
    void reset();
    bool isOver() const;    // past its last frame; never without a duration
    const std::string& getName() const { return name; }

private:
    double time = 0;
    std::string name;
    std::vector<std::unique_ptr<JTarget>> targets;
};
