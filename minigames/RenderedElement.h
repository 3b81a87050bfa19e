#pragma once

#include "media/graphic/Graphic.h"

#include <memory>
#include <string>

class ElementWidget;
struct RozevOrezElement;

// An element of a match game: a graphic that its widget draws.
class RenderedElement : public graphic::RenderedImage
{
public:
    ~RenderedElement() override;

    const RozevOrezElement* getElement() const { return element; }    // null: it shows nothing
    const std::string& getName() const;
    int getWidth() const override;
    int getHeight() const override;
    void update(float seconds) override;
    void drawSelf() final;

protected:
    void show(const RozevOrezElement* newElement, std::unique_ptr<ElementWidget> newWidget);
    virtual void drawWidget();    // from its top left

private:
    const RozevOrezElement* element = nullptr;
    std::unique_ptr<ElementWidget> widget;
};
