#pragma once

#include "minigames/directmatch/RenderedMatch2Element.h"

#include <vector>

namespace qv_directmatch
{

class LayoutMatchDirect;

// Something that happens on the field. It owns the tiles that it has taken from there.
class FieldAction
{
public:
    explicit FieldAction(LayoutMatchDirect& screen) : screen(screen) {}
    virtual ~FieldAction() = default;    // changes nothing: whoever drops an action does not want its outcome
    virtual void update(float seconds) = 0;
    virtual bool isFinished() const = 0;
    virtual void drawLight() {}    // behind all tiles
    virtual void draw() {}
    virtual void finish() {}    // once it is over: the outcome, which may be the next action

protected:
    LayoutMatchDirect& screen;
};

// Lasts until all of its tiles rest; at once without any.
class TilesAction : public FieldAction
{
public:
    using FieldAction::FieldAction;
    void update(float seconds) override;
    bool isFinished() const override;
    void drawLight() override;
    void draw() override;

protected:
    RenderedMatch2Element& hold(TilePointer tile);
    RenderedMatch2Element& holdResult(const std::string& element, const ofPoint& place);

    std::vector<TilePointer> tiles;    // in the order in which they are drawn
};

}
