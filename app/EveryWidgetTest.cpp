#include "app/TestGame.h"
#include "ui/Layout.h"
#include "ui/animation/AnimationController.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

// Whoever adds a widget hears when it doesn't survive what an animation in it may do.
TEST(EveryWidget, mayHoldAnAnimationThatClosesTheScreen)
{
    TestGame game(GAME_DATA);
    ScreenHost& screens = game->managers->screens;
    screens.layouts.addLayout("Layout", "Empty", "");
    struct : EventListener
    {
        bool onEvent(const Event&) override
        {
            getLayoutManager()->releaseAllExcept(nullptr);
            return true;
        }
    } closer;
    EventDispatcher::instance().subscribe("e_close", &closer);
    TiXmlDocument animation;
    animation.Parse("<AnimController><EfxSendEvent event='e_close'/></AnimController>");

    std::map<std::string, FactoryCreator> types = factoryRegistry();
    types.erase("current_game");    // there can be only one
    for (const auto& [type, create] : types)
    {
        std::unique_ptr<Widget> widget = createObject<Widget>(type);
        if (!widget || type == "AnimController" || type == "UndoLayout")    // these move nothing that is in them
            continue;
        screens.navigation.setLayout("Empty");
        Widget* const holder = getCurrentLayout()->adopt(std::move(widget));
        holder->willAppear();
        holder->didAppear();
        Widget* const closing = holder->adopt(std::make_unique<AnimationController>());
        closing->loadFromXml("", animation.RootElement());
        closing->willAppear();
        game.frame();
        game.frame();
        EXPECT_EQ(getCurrentLayout(), nullptr) << type;
    }
}
