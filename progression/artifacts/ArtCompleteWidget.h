#pragma once

#include "core/EventDispatcher.h"
#include "progression/artifacts/ArtifactShareBox.h"
#include "ui/CommandHandler.h"

#include <memory>

// "ArtCompleteWidget": congratulates the player on the artifact that "event_artifact_creation" brings, in a box from
// "artifacts/art_complete_dlg.xml" with the image "icon", and takes him back to the screen before. The message
// "opened_artifact" tells that one the artifact's id. The command "share" to "art_complete" offers it to friends first.
class ArtCompleteWidget : public Widget, public DialogDelegate, public EventListener, public CommandHandler
{
public:
    explicit ArtCompleteWidget(const std::string& name = "ArtCompleteWidget") : Widget(name) {}

    void willAppear() override;
    void willDisappear() override;
    bool onEvent(const Event& event) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    void goBack() const;

    const Artifact* artifact = nullptr;    // that was just put together
    JMessageBox* praise = nullptr;
    std::unique_ptr<ArtifactShareBox> shareBox;
    bool wantsToShare = false;
};
