/*
 * Steps graphics through update() with chosen frame times and compares the position, scale, colour
 * and list of effectors that result. Tiles of a fixed 100 x 50 size make the corner arithmetic
 * predictable, and a counter shared by several tiles shows when an owner deletes one. Effectors
 * are created with new and handed over to a tile, so a test does not delete them itself.
 */
#include "media/graphic/Graphic.h"
#include "media/graphic/Effectors.h"

#include <functional>
#include <gtest/gtest.h>

using namespace graphic;

namespace
{

class Tile : public Graphic
{
public:
    // The counter has to outlive the tile, as the destructor writes to it too.
    explicit Tile(int* living = nullptr) : living(living) { count(1); }
    ~Tile() override { count(-1); }
    int getWidth() const override { return 100; }
    int getHeight() const override { return 50; }

private:
    void count(int change)
    {
        if (living)
            *living += change;
    }
    int* living;
};

// Runs a closure when it ends, which lets a test act on the graphic from inside the pass over its
// effectors.
class Finish : public Effector
{
public:
    Finish(float end, std::function<void()> action) : Effector(0, end), action(std::move(action)) {}
    void onFinish() override { action(); }
    std::function<void()> action;
};

TEST(Graphic, effectorsKeepToTheirWindow)
{
    Tile tile;
    tile.addEffector(new MoveEffector(0, 1, false, 10, 0, 20, 40, modifiers::FullArc));
    tile.addEffector(new ScaleEffector(0.5f, 1, false, 2, 3, 0));
    tile.addEffector(new AlphaEffector(0.25f, 0.25f, false, 0, 127.9f));
    EXPECT_EQ(tile.position, (ofPoint{10, 0}));    // the first state shows at once
    // The windows of scale and alpha open later than 0, so the step taken on adding them leaves
    // the defaults.
    EXPECT_EQ(tile.scaleX, 1);
    EXPECT_EQ(tile.color.a, 255);

    // Half of the way in x: 10 + 0.5 x (20 - 10) = 15. The scale window opens at exactly 0.5 with
    // its first value, 2, and the alpha window without length has passed, its 127.9 cut to 127.
    tile.update(0.5f);
    EXPECT_FLOAT_EQ(tile.position.x, 15);
    EXPECT_EQ(tile.scaleX, 2);
    EXPECT_EQ(tile.scaleY, 1);
    EXPECT_EQ(tile.color.a, 127);
    EXPECT_FALSE(tile.areEffectorsFinished());

    tile.update(5);
    EXPECT_EQ(tile.position, (ofPoint{20, 40}));
    // The corner follows the scaled size: 100 x 3 / 2 = 150 to the left of the centre, 50 x 1 / 2
    // = 25 above it.
    EXPECT_EQ(tile.topLeft, (ofPoint{20 - 150, 40 - 25}));
    EXPECT_TRUE(tile.effectors.empty());
}

TEST(Graphic, effectorsEndWhereTheyShould)
{
    // A turn to -pi is kept in [0, 2 pi) and so ends at pi. For "press" a width of 100 squeezed to
    // 50 moves the centre by (100 - 50) / 2 = 25, from 10 to 35.
    const struct
    {
        const char* name;
        Effector* effector;
        float scaleX, scaleY, rotation;
        ofPoint position;
    } cases[] = {
        {"shake", new ShakeEffector(0, 1, false, ofPoint{5, 5}, ofPoint{9, 9}), 1, 1, 0, {}},
        {"turn", new RotateEffector(0, 1, false, 0, -pi), 1, 1, pi, {}},
        {"rock", new ShakeEffector(0, 1, false, 0.5f), 1, 1, 0, {}},
        {"jelly", new JellyEffector(0, 1, false), 1, 1, 0, {}},
        {"press", new PressAgainstWallEffector(0, 1, false, 10, 20, 2, 0.5f, false, 1, 1), 0.5f, 1, 0, {35, 20}},
        {"stop", new PressAgainstWallEffector(0, 1, false, 10, 20, 4, 0.5f, false, 2, 0.5f), 1, 0.75f, 0, {10, 7.5f}},
        {"back", new PressAgainstWallEffector(0, 1, false, 10, 20, 1, 0.5f, true, 1, 1), 1, 1, 0, {10, 20}},
    };

    for (const auto& [name, effector, scaleX, scaleY, rotation, position] : cases)
    {
        Tile tile;
        tile.addEffector(effector);
        tile.update(2);    // one long frame
        EXPECT_FLOAT_EQ(tile.scaleX, scaleX) << name;
        EXPECT_FLOAT_EQ(tile.scaleY, scaleY) << name;
        EXPECT_FLOAT_EQ(tile.rotation, rotation) << name;
        EXPECT_EQ(tile.position, position) << name;
        // A displacement left in the offset would go on shifting the graphic whenever it is drawn.
        EXPECT_EQ(tile.offset, ofPoint()) << name;
    }
}

TEST(Graphic, anEffectorMayReplaceAllOthersWhenItEnds)
{
    Tile tile;
    int later = 0;
    tile.addEffector(new Effector(0, 9));
    // The closure empties the list during the walk over it, and it belongs to an effector in that
    // list. Deletion has to wait until the pass is over, or the closure would be destroyed while
    // it runs.
    tile.addEffector(new Finish(1, [&] { tile.runEffector(new Finish(1, [&] { ++later; })); }));
    tile.addEffector(new Effector(0, 9));

    tile.update(1);
    EXPECT_EQ(later, 1);    // it is reached in the same frame
    EXPECT_TRUE(tile.effectors.empty());
}

TEST(Graphic, finishingLeavesNothingBehind)
{
    Tile tile;
    bool finished = false;
    tile.addEffector(new RotateEffector(0, 1, true, 0, 1));
    tile.addEffector(new Finish(3, [&] { finished = true; }));
    auto* halted = new Effector(0, 1);
    // It would not reach its end by being stepped, so finishEffectors() must drop it rather than
    // wait for it.
    halted->running = false;
    tile.addEffector(halted);

    tile.finishEffectors();
    EXPECT_TRUE(finished);
    EXPECT_TRUE(tile.effectors.empty());
}

TEST(Graphic, ownersDeleteWhatHasGone)
{
    // Four tiles live at first: the parent, its two children and the passing one.
    int living = 0;
    {
        GraphicsContainer scene;
        auto* parent = new Tile(&living);
        for (int i = 0; i < 2; ++i)
            parent->children.push_back(new Tile(&living));
        auto* passing = new Tile(&living);
        // Key 0 asks for deletion once the effectors have finished. The parent has no effectors
        // either, but lacks the key and stays.
        passing->set(0, "");
        passing->set(4, "hud");
        passing->addEffector(new Effector(0, 1));
        scene.add(parent);
        scene.add(passing);

        std::vector<Graphic*> found;
        scene.findByProperty(found, 4, "hud");
        EXPECT_EQ(found, std::vector<Graphic*>{passing});

        parent->children[0]->markedForRemoval = true;
        scene.update(0.5f);
        EXPECT_EQ(living, 3);
        // The effector reaches its end at 0.5 + 0.5 = 1, so the passing tile goes and the parent
        // remains with one child.
        scene.update(0.5f);
        EXPECT_EQ(scene.graphics, std::vector<Graphic*>{parent});
        EXPECT_EQ(living, 2);
    }
    EXPECT_EQ(living, 0);
}

TEST(Graphic, aPressHitsTheScaledRectangle)
{
    Tile tile;
    // Scaled before it is placed, because the corner is that of the scaled rectangle. This spans
    // 10 to 210 in x and 10 to 110 in y.
    tile.setScale(2);
    tile.setTopLeft({10, 10});
    EXPECT_EQ(tile.position, (ofPoint{110, 60}));
    EXPECT_TRUE(tile.containsPoint(209, 109));
    EXPECT_FALSE(tile.containsPoint(211, 60));
}

}
