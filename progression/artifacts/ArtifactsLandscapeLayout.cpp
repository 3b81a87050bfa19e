#include "progression/artifacts/ArtifactsLandscapeLayout.h"

#include "ui/widgets/PaneControllerWidget.h"

#include <cmath>
#include <utility>

// The side

PaneControllerWidget* ArtifactsLandscapeLayout::getLeft()
{
    return findChildOf<PaneControllerWidget>("left");
}

bool ArtifactsLandscapeLayout::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "change_pane")
        return ArtifactsLayout::handleCommand(name, params);
    auto* const left = getLeft();
    if (left && !left->isSwitching())
        changePane(*left, params);
    else if (left && !left->isPaneOpen("hints"))    // else it was a double click
        waitingCommand = params;                    // the player is quicker than the pane
    return true;
}

void ArtifactsLandscapeLayout::changePane(PaneControllerWidget& side, const std::vector<std::string>& params)
{
    const std::string pane = params.empty() ? "hints" : params[0];
    side.switchPane(pane == "hints" && side.isPaneOpen(pane) ? "back" : pane, params.size() > 1 ? params[1] : "");
}

void ArtifactsLandscapeLayout::update(double elapsedMs)
{
    ArtifactsLayout::update(elapsedMs);
    auto* const left = getLeft();
    if (left && waitingCommand && !left->isSwitching())
        changePane(*left, *std::exchange(waitingCommand, {}));
}

bool ArtifactsLandscapeLayout::closeHints()
{
    auto* const left = getLeft();
    if (!left || left->isPaneOpen("alphabet"))
        return false;
    left->switchPane("back", "crossfade2");
    return true;
}

void ArtifactsLandscapeLayout::goBack(const std::string& transition)
{
    if (!closeHints())
        ArtifactsLayout::goBack(transition);
}

void ArtifactsLandscapeLayout::onHintUsed()
{
    closeHints();
}

// The list

void ArtifactsLandscapeLayout::onElementPressed(BaseElementImage*, const ofPoint& point)
{
    pressPoint = point;
}

void ArtifactsLandscapeLayout::onElementDragged(BaseElementImage* image, const ofPoint& point)
{
    const float longestTap = 6;
    if (isDragging() || std::abs(point.x - pressPoint.x) <= longestTap)
        return;
    startDrag(image->getElementName());
    source = image;
    image->setVisible(false);
}

void ArtifactsLandscapeLayout::endDrag()
{
    ArtifactsLayout::endDrag();
    if (source)
        source->setVisible(true);
    source = nullptr;
}

void ArtifactsLandscapeLayout::onElementReleased(BaseElementImage* image, const ofPoint& point)
{
    ElementSlot* const slot = firstEmptySlot();
    if (slot && image->getBounds().inside(point))
        place(*slot, image->getElementName());
}
