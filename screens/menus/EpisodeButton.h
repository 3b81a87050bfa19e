#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/JButton.h"

class Game;

// "EpisodeButton": the tile of one package, which is called like it. The layout gives its parts; the tile shows those
// that suit the package: "play", "icon" and "unloced_reset" while it is open, "locked" and "icon_locked" while it
// isn't, "ready" when it is completed. A click on the button "locked" asks what opens the package. "anim_click_me"
// plays on the one to go on with.
class EpisodeButton : public Widget, public JButtonDelegate, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;
    void buttonClicked(JButton* button) override;

private:
    void refresh();
    bool isNextToPlay(const Game& game) const;

    bool hideProgress = true;    // "unloced_progress", once the package is completed
};
