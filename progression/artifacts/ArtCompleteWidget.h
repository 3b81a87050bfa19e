#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"

class Artifact;

// "ArtCompleteWidget": congratulates the player on the artifact that "event_artifact_creation" brings, in a box from
// "artifacts/art_complete_dlg.xml" with the image "icon", and takes him back to the screen before. That one finds the
// artifact's id in the message "opened_artifact", and the box's property "show_right" in a message of that name.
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
