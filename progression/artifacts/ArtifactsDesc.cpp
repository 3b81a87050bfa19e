#include "progression/artifacts/ArtifactsDesc.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "game/widgets/ElementSlot.h"
#include "progression/artifacts/ArtifactMng.h"
#include "progression/artifacts/ArtifactPlaces.h"
#include "ui/text/Localization.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

void ArtifactsDesc::willAppear()
{
    Layout::willAppear();
    if (const std::string id = getMessageQueue()->getMessage("artifactID"); !id.empty())
        set("artifactID", id);
    if (Artifact* const artifact = getArtifact())
        show(*artifact);
}

Artifact* ArtifactsDesc::getArtifact() const
{
    return getArtifacts()->getArtifact(getPropertyOr(this, "artifactID", ""));
}

void ArtifactsDesc::show(const Artifact& artifact)
{
    setChildText(*this, "desc", true, artifact.desc);
    setChildImage(*this, "icon", artifact.getImage());

    const std::vector<ElementSlot*> slots = takePlaces(findChild("slots", true), artifact.elements.size());
    for (size_t i = 0; i < slots.size(); ++i)
        slots[i]->setElement(std::make_unique<ElementWidget>(artifact.elements[i]));

    const bool isForKids = config().getBool("options_kids_safe");
    const Localization* texts = Localization::instance();
    if (Widget* wiki = findChild("wiki", true))
        wiki->setVisible(!isForKids && texts && !texts->getLink(artifact.id).empty());
    sendEvent("set_art_desc_header", this, &artifact);
}

bool ArtifactsDesc::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name == "share" && getArtifact())
    {
        if (!shareBox)
            shareBox = std::make_unique<ArtifactShareBox>();
        shareBox->offer(*getArtifact(), params.empty() ? std::nullopt : std::optional(params[0]));
        return true;
    }
    if (name != "wiki")
        return false;
    Application::instance()->openWikipedia(getPropertyOr(this, "artifactID", ""));
    return true;
}
