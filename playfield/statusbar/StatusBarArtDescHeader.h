#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "StatusBarArtDescHeader": the name of the artifact that is described now, in the child "text" and with the words that
// the property "alias" puts round it.
class StatusBarArtDescHeader : public Widget, public EventListener
{
public:
    explicit StatusBarArtDescHeader(const std::string& name = "");

    void willAppear() override;
    bool onEvent(const Event& event) override;    // "set_art_desc_header", also while it isn't shown

private:
    void refresh();

    std::string artifactName;    // a text key
};
