#pragma once

#include "minigames/RenderedElement.h"

class TileWidget;

// One element of the falling game, on the field or on its way there.
class RenderedFallingElement : public RenderedElement
{
public:
    enum Flag    // as saved
    {
        Falling = 1,     // from its cell into the one below
        Replaced = 2,    // made by a reaction and not settled yet
    };

    explicit RenderedFallingElement(const RozevOrezElement* element);

    void setElement(const RozevOrezElement* newElement);    // null: it shows nothing
    void markReplaced();
    // Is there at once, while its picture follows as fast as that many units a second.
    void glideTo(const ofPoint& place, float speed);

    void draw() override;
    void update(float seconds) override;

    float busyTime = 0;    // seconds; until then it neither falls nor reacts
    int flags = 0;
    float replacedTime = 0;    // seconds since it was made by a reaction
    int chainCount = 0;        // reactions in a row that led to it; 0: it fell from the sky

private:
    void drawWidget() override;

    TileWidget* tile = nullptr;    // the widget
    ofPoint lag;                   // from its place to where its picture still is
    float glideSpeed = 0;
};

// A ghost of the falling tile that shows where it would land.
class RenderedFallingElementAim : public RenderedFallingElement
{
public:
    explicit RenderedFallingElementAim(const RozevOrezElement* element);
    void setAimShown(bool show);    // fades

private:
    bool shown = true;
};
