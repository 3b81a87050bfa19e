/*
 * Draws skeletons, films, particles and scene objects into a small frame and checks single pixels
 * of it. A test writes its XML into the fake device, loads it, moves the time on by hand and
 * draws. Then nextPicture must come before the pixels are read, as it finishes the frame and
 * begins the one for the next drawing. The expected places follow from the two pictures of SetUp,
 * a red bar of 20 by 4 and a blue square of 10 by 10.
 */
#include "core/FakeApplication.h"
#include "framework/DrawingFixture.h"
#include "media/ParticleSystem.h"
#include "media/SWFAnim.h"
#include "media/SkeletonAnimation.h"
#include "media/graphic/Effectors.h"

namespace
{

constexpr uint32_t black = 0, red = 0xFF0000, blue = 0x0000FF;

class AnimationDrawing : public Drawing
{
protected:
    struct Game : FakeApplication
    {
        ImageManager images;
        // The path is left as it is, so a picture's name is also its file name in the fake device.
        std::string getImagePath(const std::string& path, int) const override { return path; }
    };

    void SetUp() override
    {
        Drawing::SetUp();
        game.images.setResolutions({{"", 1}}, false);
        game.device.files["red"] = makePicture(20, 4, std::vector<uint32_t>(80, 0xFFFF0000));
        game.device.files["blue"] = makePicture(10, 10, std::vector<uint32_t>(100, 0xFF0000FF));
    }

    void nextPicture()
    {
        finish();
        beginFrame(width, height);
    }

    Game game;
};

TEST_F(AnimationDrawing, bonesCarryEachOther)
{
    game.device.files["arm.xml"] = R"(<Skeleton>
        <Bone name="body" x="100" y="100"/>
        <Bone name="arm" parent="body" x="50" image="red" pivot_y="2"/>
        <Animation name="drop" duration="1">
            <Track bone="body"><Key time="0"/><Key time="1" rotation="90"/></Track>
            <Track bone="arm"><Key time="0.5" x="0"/><Key time="1" x="20"/></Track>
        </Animation>
    </Skeleton>)";
    SkeletonAnimation figure;
    ASSERT_TRUE(figure.load("arm.xml"));
    EXPECT_FALSE(figure.play("", true));

    figure.draw();
    nextPicture();
    // The arm hangs 50 to the right of the body at 100, so the bar covers x from 150 to 170, and
    // with its pivot at half its height y from 98 to 102.
    EXPECT_EQ(at(165, 100), red);
    EXPECT_EQ(at(145, 100), black);

    ASSERT_TRUE(figure.play("drop", false));
    figure.update(750);
    figure.update(750);    // past the end: the last state stays
    figure.draw();
    nextPicture();
    // At the end the key's 20 is added to the arm's own 50, and the body's quarter turn points the
    // arm down: the bar covers y from 170 to 190.
    EXPECT_EQ(at(100, 175), red);
    EXPECT_EQ(at(100, 165), black);

    ASSERT_TRUE(figure.play("drop", true));
    figure.update(1000);    // back at the start
    figure.setFlip(true, false);
    ofTranslate(300, 0);
    figure.draw();
    nextPicture();
    // Flipped, the bar reaches from -170 to -150, and the translation by 300 brings it to 130 to
    // 150.
    EXPECT_EQ(at(300 - 165, 100), red);
}

TEST_F(AnimationDrawing, aFilmShowsItsFramesInTurn)
{
    game.device.files["film.xml"] = R"(<FrameAnimation fps="10">
        <Frame repeat="2"><Part image="blue" x="5" y="5"/></Frame>
        <Frame><Part image="blue" x="50" scale="2" alpha="0.5"/></Frame>
    </FrameAnimation>)";
    SWFAnim film;
    ASSERT_TRUE(film.load("film.xml"));
    film.play(false);
    // At 10 frames a second the first frame, shown twice, lasts until 200 ms and the second until
    // 300 ms.
    film.update(190);
    film.draw(100, 100);
    nextPicture();
    EXPECT_EQ(at(110, 110), blue);

    film.update(20);
    EXPECT_FALSE(film.isFinished());
    film.draw(100, 100);
    nextPicture();
    EXPECT_EQ(at(110, 110), black);
    // The square starts at 150, 100 and is 20 wide at double scale, so this is near its far
    // corner. Half of blue over black gives 0x80.
    EXPECT_EQ(at(168, 118), 0x000080);

    film.update(100);
    EXPECT_TRUE(film.isFinished());
    film.play(true);
    // A repeated film starts over after 300 ms, so 310 is 10 ms into the first frame.
    film.update(310);
    film.draw(100, 100);
    nextPicture();
    EXPECT_EQ(at(110, 110), blue);
}

TEST_F(AnimationDrawing, particlesAreDrawnWhereTheSystemIs)
{
    game.device.files["dots.xml"] = R"(<ParticleSystem>
        <ParticleEmitter maxParticles="1" numGenerateParticle="1" minLifeTime="9" maxLifeTime="9" posX="10"
            startSize0="20" startSize1="20" endSize="20" color1R="1" color1A="1" color2R="1" color2A="1" dtAlpha="1"
            dtColor="1"/>
        <ParticleEmitter maxParticles="1" numGenerateParticle="1" minLifeTime="9" maxLifeTime="9" posX="10"
            startSize0="10" startSize1="10" endSize="10" partType="1" spriteName="blue" blendType="1" color1B="1"
            color1A="1" color2B="1" color2A="1" dtAlpha="1" dtColor="1"/>
    </ParticleSystem>)";
    const auto dots = loadParticleSystem("dots.xml");
    dots->setPosition(100, 50);
    dots->update(1);
    dots->draw();
    nextPicture();
    // The red square is centred at 110, 50, the system's place plus posX, and covers x from 100 to
    // 120 and y from 40 to 60. The blue one has the same centre and is hidden behind it.
    EXPECT_EQ(at(102, 42), red);
    EXPECT_EQ(at(98, 50), black);
    EXPECT_EQ(at(110, 50), red);    // the last emitter lies below

    EXPECT_FALSE(dots->isFinished());
    // The particles would live for 9, yet a restart after stopEmitting is expected to leave the
    // system finished at once.
    dots->stopEmitting();
    dots->restart();
    EXPECT_TRUE(dots->isFinished());
    // A missing file still gives an object that can be asked, and it is finished from the start.
    EXPECT_TRUE(loadParticleSystem("missing.xml")->isFinished());
}

TEST_F(AnimationDrawing, sceneObjectsTurnAroundTheirCentre)
{
    graphic::RenderedImage bar(game.images.getImage("red"));
    auto* dot = new graphic::RenderedImage(game.images.getImage("blue"));
    dot->z = -1;
    bar.children.push_back(dot);
    bar.setPosition({100, 100});
    bar.setOffset({50, 0});
    bar.setRotation(1.5707963f);
    bar.setScaleX(2);
    bar.draw();
    nextPicture();
    // Twice as long and turned upright around 150, 100, the bar covers x from 148 to 152 and y
    // from 80 to 120. The offset itself is neither turned nor stretched.
    EXPECT_EQ(at(150, 118), red);
    EXPECT_EQ(at(150, 100), red);    // the child lies behind
    // The child takes over scale and rotation: 20 by 10 turned upright covers x from 145 to 155,
    // so it shows on both sides of the bar.
    EXPECT_EQ(at(154, 100), blue);
    EXPECT_EQ(at(168, 100), black);
}

}
