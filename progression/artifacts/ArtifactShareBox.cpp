/*
 * Gives the general share box an artifact's picture and its way of posting.
 */
#include "progression/artifacts/ArtifactShareBox.h"

#include "progression/artifacts/Artifact.h"

ArtifactShareBox::ArtifactShareBox() : ShareBox("message_box/message_box_share_artifact.xml") {}

void ArtifactShareBox::offer(const Artifact& artifact, const std::optional<std::string>& preset,
                             std::function<void()> closed)
{
    // Both callbacks refer to the caller's artifact, so it has to live as long as they may be
    // called.
    const auto show = [this, &artifact] { setChildImage(*this, "icon", artifact.getImage()); };
    ask({.preset = preset,
         .show = show,
         .share = [&artifact](const std::string& network) { artifact.share(network); },
         .closed = std::move(closed)});
}
