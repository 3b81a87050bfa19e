#pragma once

#include "progression/artifacts/ArtifactsLayout.h"

#include <optional>

class PaneControllerWidget;

// "ArtifactsLandscapeLayout": the side "left" shows the list in its pane "alphabet", or else the pane "hints", which
// the command "change_pane" opens and closes. An element is pulled out of the list or tapped.
class ArtifactsLandscapeLayout : public ArtifactsLayout
{
public:
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void update(double elapsedMs) override;
    void onElementPressed(BaseElementImage* image, const ofPoint& point) override;
    void onElementDragged(BaseElementImage* image, const ofPoint& point) override;
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override;

protected:
    void goBack(const std::string& transition) override;
    void onHintUsed() override;
    void endDrag() override;

private:
    PaneControllerWidget* getLeft();
    bool closeHints();    // false when they aren't open
    void changePane(PaneControllerWidget& side, const std::vector<std::string>& params);

    std::optional<std::vector<std::string>> waitingCommand;    // until the side has changed
    ofPoint pressPoint;
    WidgetPointer<BaseElementImage> source;    // in the list, hidden while its copy is dragged
};
