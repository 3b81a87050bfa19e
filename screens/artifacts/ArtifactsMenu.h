#pragma once

#include "screens/artifacts/LayoutCustomChangeWidget.h"
#include "ui/widgets/JButton.h"

#include <vector>

class Artifact;

// "ArtifactsMenu": the player's artifacts, his riddles and what is still hidden. Each button below the widget
// "artifacts" is the place of one, with the image "artifact", its "name" once it is put together, and a "lock" while it
// is hidden. They stand in "group_left" and "group_right": the description of one opens on the other side. On upright
// screens it is a screen of its own.
class ArtifactsMenu : public LayoutCustomChangeWidget, public JButtonDelegate
{
public:
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void didAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void buttonClicked(JButton* button) override;

private:
    std::vector<JButton*> findSlots();
    void fillSlots();
    void showPromotion();
    void openDescription();

    std::string describedId;    // of the artifact whose description is open, or will be again
};
