#include "playfield/statusbar/StatusBarArtDescHeader.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "progression/artifacts/Artifact.h"
#include "ui/widgets/Label.h"

StatusBarArtDescHeader::StatusBarArtDescHeader(const std::string& name) : Widget(name)
{
    EventDispatcher::instance().subscribe("set_art_desc_header", this);
}

void StatusBarArtDescHeader::willAppear()
{
    Widget::willAppear();
    refresh();
}

bool StatusBarArtDescHeader::onEvent(const Event& event)
{
    if (const auto* artifact = event.data.as<Artifact>())
        artifactName = artifact->name;
    refresh();
    return false;
}

void StatusBarArtDescHeader::refresh()
{
    const std::string words = localizedText(getPropertyOr(this, "alias", "%s"));
    setChildText(*this, "text", false, formatString(words, localizedText(artifactName)));
    setChildVisible("text", !artifactName.empty());
}
