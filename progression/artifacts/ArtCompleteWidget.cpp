#include "progression/artifacts/ArtCompleteWidget.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "media/sound/SoundManager.h"
#include "progression/artifacts/Artifact.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"

void ArtCompleteWidget::willAppear()
{
    Widget::willAppear();
    EventDispatcher::instance().subscribe("event_artifact_creation", this);
}

void ArtCompleteWidget::willDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

bool ArtCompleteWidget::onEvent(const Event& event)
{
    artifact = event.data.as<Artifact>();
    if (!artifact)
        return false;
    const std::string praise = formatString(localizedText("ART_COMPLETE_MSG"), localizedText(artifact->name));
    Application::instance()->showMessageBoxOfType("artifacts/art_complete_dlg.xml", this, 0, praise, "CONTINUE");
    playSoundIfEnabled("new_element");
    return false;
}

void ArtCompleteWidget::dialogShown(Dialog* dialog, DialogTag)
{
    if (auto* icon = dialog->findChildOf<JImage>("icon"))
        icon->setImagePath(artifact->getImage());
    sendEvent("EFF_ART_RIGHT_HIDE", this);
}

void ArtCompleteWidget::dialogClosed(Dialog*, DialogTag)
{
    Application::instance()->getMessageQueue()->addMessage("opened_artifact", artifact->id);
    Application::instance()->changeLayout("back", "crossfade");
}
