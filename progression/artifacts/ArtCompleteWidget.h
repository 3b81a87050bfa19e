#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"

class Artifact;

// "ArtCompleteWidget": congratulates the player on the artifact that "event_artifact_creation" brings, in a box from
// "artifacts/art_complete_dlg.xml" with the image "icon", and takes him back to the screen before. The message
// "opened_artifact" tells that one the artifact's id.
class ArtCompleteWidget : public Widget, public DialogDelegate, public EventListener
{
public:
    explicit ArtCompleteWidget(const std::string& name = "ArtCompleteWidget") : Widget(name) {}

    void willAppear() override;
    void willDisappear() override;
    bool onEvent(const Event& event) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    const Artifact* artifact = nullptr;    // that was just put together
};
