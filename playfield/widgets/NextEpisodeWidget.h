#pragma once

#include "core/EventDispatcher.h"
#include "ui/CommandHandler.h"
#include "ui/Widget.h"

// "NextEpisodWidget": shows one child while the game goes on and another one once it is completed; their names are its
// properties "base" and "next". The command "next" to "next_episode", or "e_next_episode", leads on.
class NextEpisodeWidget : public Widget, public CommandHandler, public EventListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    bool onEvent(const Event& event) override;

private:
    void updateButtons();
    void goToNextEpisode();
};
