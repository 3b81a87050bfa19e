/*
 * Congratulates on a new artifact and then leaves the screen. The event opens the praise box, and
 * the closing of that box decides the way: straight back, or through the share box, which goes
 * back once it is closed. The artifact and the praise box are remembered from one callback to the
 * next.
 */
#include "progression/artifacts/ArtCompleteWidget.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "media/sound/SoundManager.h"
#include "progression/artifacts/Artifact.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"

#include <utility>

void ArtCompleteWidget::willAppear()
{
    Widget::willAppear();
    EventDispatcher::instance().subscribe("event_artifact_creation", this);
    getCommandHandlerRegistry()["art_complete"] = this;
}

void ArtCompleteWidget::willDisappear()
{
    unregisterCommandHandler("art_complete", this);
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

bool ArtCompleteWidget::onEvent(const Event& event)
{
    artifact = event.data.as<Artifact>();
    if (!artifact)
        return false;
    const std::string text = formatString(localizedText("ART_COMPLETE_MSG"), localizedText(artifact->name));
    praise = showMessageBoxOfType("artifacts/art_complete_dlg.xml", this, 0, text, "CONTINUE");
    playSoundIfEnabled("new_element");
    return false;
}

void ArtCompleteWidget::dialogShown(Dialog* dialog, DialogTag)
{
    setChildImage(*dialog, "icon", artifact->getImage());
    sendEvent("EFF_ART_RIGHT_HIDE", this);
}

bool ArtCompleteWidget::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name != "share")
        return false;
    // Set before the box is closed, because dialogClosed looks at it to choose the way.
    wantsToShare = true;
    praise->close();
    return true;
}

void ArtCompleteWidget::dialogClosed(Dialog*, DialogTag)
{
    // The exchange also clears the wish, so the next praise starts without it.
    if (!std::exchange(wantsToShare, false))
        return goBack();
    if (!shareBox)
        shareBox = std::make_unique<ArtifactShareBox>();
    shareBox->offer(*artifact, {}, [this] { goBack(); });
}

void ArtCompleteWidget::goBack() const
{
    // Queued before the layout changes, so that the message is waiting when the other screen comes
    // up.
    getMessageQueue()->addMessage("opened_artifact", artifact->id);
    changeLayout("back", "crossfade");
}
