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
            return hasClosed = true;
        }
        bool hasClosed = false;
    } closer;
    EventDispatcher::instance().subscribe("e_close", &closer);
    TiXmlDocument animation;
    animation.Parse("<AnimController><EfxSendEvent event='e_close'/></AnimController>");

    for (const auto& [type, create] : factoryRegistry())
    {
        std::unique_ptr<Widget> widget = createObject<Widget>(type);
        if (!widget)
            continue;
        screens.navigation.setLayout("Empty");
        Widget* const holder = getCurrentLayout()->adopt(std::move(widget));
        holder->willAppear();
        holder->didAppear();
        auto* closing = dynamic_cast<AnimationController*>(holder);    // which moves nothing that is in it
        if (!closing)
            closing = holder->adopt(std::make_unique<AnimationController>());
        closer.hasClosed = false;
        closing->loadFromXml("", animation.RootElement());
        closing->willAppear();
        game.frame();
        game.frame();
        EXPECT_TRUE(closer.hasClosed) << type;
    }
}
