#pragma once

#include "progression/artifacts/ArtifactShareBox.h"
#include "ui/Layout.h"

#include <memory>

class Artifact;

// "ArtifactsDesc": tells about an artifact that the player has put together: the one that the message "artifactID"
// names, or else the same as the last time. Its picture stands in "icon", its story in "desc", what it is made of in
// the ElementSlots of "slots". "set_art_desc_header" brings it to those who show its name.
class ArtifactsDesc : public Layout
{
public:
    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    Artifact* getArtifact() const;
    void show(const Artifact& artifact);

    std::unique_ptr<ArtifactShareBox> shareBox;
};
