#pragma once

#include "game/widgets/ElementWidget.h"
#include "media/ImageManager.h"

class ScalingFont;

// An element as it lies on the field of a match game: its globe without the base, its name below. 64 units wide; the
// name reaches into the gap between two tiles, so tiles stand 52 apart.
class TileWidget : public ElementWidget
{
public:
    explicit TileWidget(const std::string& elementName);

    void refresh() override;
    void drawContent() override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;

    bool showsName = true;    // not while it moves

private:
    HeldImage globe;
    ImageRegion picture;
    ScalingFont* font = nullptr;
    std::vector<TextRun> name;
    float nameScale = 1;
};
