#pragma once

#include "online/social/ShareBox.h"

class Artifact;

// Offers to show friends an artifact.
class ArtifactShareBox : public ShareBox
{
public:
    ArtifactShareBox();
    void offer(
        const Artifact& artifact, const std::optional<std::string>& preset = {}, std::function<void()> closed = [] {});
};
