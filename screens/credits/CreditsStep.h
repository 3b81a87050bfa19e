#pragma once

#include "ui/Widget.h"
#include "ui/animation/EffectorChain.h"

#include <memory>
#include <string>
#include <vector>

class ElementImage;
class ElementImagesManager2;

// The credits are told in steps that take turns on a stage. A tap ends a step.
namespace Credits
{
class Base : public Widget
{
public:
    using Widget::Widget;

    virtual bool isFinished() const { return finished; }
    bool touchDown(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;

protected:
    bool finished = false;
};

// Two elements meet in the stage's child "field", which shows only then.
class Reaction : public Base
{
public:
    Reaction(ElementImagesManager2* images, const std::string& first, const std::string& second);
    ~Reaction() override;

    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;

private:
    std::unique_ptr<ElementImage> addIcon(const std::string& element, float x, const ofRectangle& field);

    ElementImagesManager2* images;
    std::string firstElement, secondElement;
    std::unique_ptr<ElementImage> first, second;    // while the step is shown
    EffectorChain animation;
};

// Who made something: a layout file of its own with the texts "name1", "name2"...
class Stage : public Base
{
public:
    Stage(const std::string& layoutFile, const std::vector<std::string>& names);

    void willAppear() override;
    void update(double elapsedMs) override;

private:
    std::vector<std::string> names;
    double elapsed = 0;
};
}

// <Credits><Credit xml="credits/names.xml" title="LETTERS" e1="Book" e2="Rainbow" create_if="">
//     <Name value="CREDITS_LATO"/></Credit></Credits>
// Each becomes a reaction and a stage; one that lacks something is left out.
std::vector<std::unique_ptr<Credits::Base>> readCredits(const std::string& path, ElementImagesManager2* images);
