#pragma once

#include "media/ImageManager.h"
#include "playfield/reaction/LayoutReactionResult.h"

class GroupImage;
class JImage;

// "LayoutReactionResultPortrait": the elements stand in a row over turning rays, and their groups slide in below them.
// The playfield is told where the groups stood, and goes on from there.
class LayoutReactionResultPortrait : public LayoutReactionResult
{
public:
    LayoutReactionResultPortrait();
    ~LayoutReactionResultPortrait() override;

    void layoutResults(Game* game, Widget& groups, Widget& elements) override;
    bool goBack(const std::vector<std::string>& params) override;

    void didDisappear() override;
    void update(double elapsedMs) override;

private:
    struct ResultColumn
    {
        std::unique_ptr<ElementImage> element;
        std::unique_ptr<GroupImage> group;
        std::unique_ptr<JImage> ray;    // without a picture behind what is not new
    };
    void addColumn(Widget& host, const Result& result, const ofPoint& elementCentre, const ofRectangle& groupPlace,
                   float slideFrom);
    void addBursts();
    void turnRays(double elapsedMs);
    std::string describeGroups() const;

    std::vector<ResultColumn> columns;
    HeldImage rayImage;
    double elapsed = 0;    // since the results were laid out
};
