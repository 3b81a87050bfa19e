/*
 * Steps a ParticleEmitter built from XML text through set time spans and compares its live
 * particles with values worked out by hand from the attributes. The fixture seeds the random
 * numbers before an emitter is made, so drawn lifetimes repeat from run to run. The tests then
 * call update with seconds and a place, and read getParticles.
 */
#include "media/ParticleEmitter.h"

#include "core/FakeApplication.h"
#include "core/Random.h"
#include "core/Xml.h"

#include <gtest/gtest.h>

namespace
{

class ParticleEmitterTest : public testing::Test
{
protected:
    std::unique_ptr<ParticleEmitter> makeEmitter(const std::string& attributes, const std::string& walls = "")
    {
        seedRandom(1);
        TiXmlDocument document;
        document.Parse(("<ParticleEmitter " + attributes + ">" + walls + "</ParticleEmitter>").c_str());
        return std::make_unique<ParticleEmitter>(std::make_shared<const EmitterDefinition>(document.RootElement()));
    }

    FakeApplication game;
};

TEST_F(ParticleEmitterTest, emitsInBurstsUpToItsLimitAndLetsParticlesDie)
{
    const auto emitter = makeEmitter(
        R"(maxParticles="7" numGenerateParticle="3" timeForGenerate="0.1" minLifeTime="0.35" maxLifeTime="0.45")");
    const size_t counts[] = {0, 3, 3, 6, 6, 6, 6, 6};    // a third burst would be too many
    // At 0.05 s a step, bursts fall due on steps 2 and 4; three more would make 9 against a limit
    // of 7.
    for (const size_t count : counts)
    {
        emitter->update(0.05f, {});
        EXPECT_EQ(emitter->getParticles().size(), count);
    }

    // Otherwise a new burst could fill the places of the dead and the list would not run empty.
    emitter->emitting = false;
    for (const auto& particle : emitter->getParticles())
    {
        EXPECT_GE(particle.life, 0.35f);
        EXPECT_LE(particle.life, 0.45f);
    }
    emitter->update(0.1f, {});
    EXPECT_EQ(emitter->getParticles().size(), 3u);
    emitter->update(0.1f, {});
    EXPECT_TRUE(emitter->getParticles().empty());
}

TEST_F(ParticleEmitterTest, particlesChangeOverTheirLife)
{
    const auto emitter = makeEmitter(R"(maxParticles="1" numGenerateParticle="1" minLifeTime="1" maxLifeTime="1"
        startSize0="10" startSize1="10" endSize="20" color1A="0" color2A="1" color3A="0.5" dtAlpha="0.5"
        startAngleMove0="1.5707963" startSpeed0="100" gravityForce="3" posX="5" posType="1")");
    // Bound before the first step, so this has to be a view of the emitter's own list; a copy
    // would stay empty.
    const auto& particle = emitter->getParticles();
    // Half of a one-second life: the size is midway from 10 to 20, and y is 200 - 50 + 3.75 =
    // 153.75.
    for (int i = 0; i < 50; ++i)
        emitter->update(0.01f, {100, 200});
    ASSERT_EQ(particle.size(), 1u);
    EXPECT_NEAR(particle[0].size, 15, 0.01f);
    EXPECT_NEAR(particle[0].color.alpha, 0.99f, 0.02f);
    EXPECT_NEAR(particle[0].position.x, 105, 0.01f);
    // Thrown upwards, pulled down.
    EXPECT_NEAR(particle[0].position.y, 200 - 50 + 30 * 0.5f * 0.5f / 2, 0.2f);

    for (int i = 0; i < 49; ++i)
        emitter->update(0.01f, {});
    EXPECT_NEAR(particle[0].color.alpha, 0.5f, 0.02f);
}

TEST_F(ParticleEmitterTest, wallsThrowParticlesBackOrEndThem)
{
    const std::string falling = R"(maxParticles="1" numGenerateParticle="1" minLifeTime="9" maxLifeTime="9"
        startSpeed0="100" posType="1" timeForGenerate="0.001")";
    const std::string wall = R"(<collisionList><Point x="50" y="-9"/><Point x="50" y="9"/></collisionList>)";

    auto emitter = makeEmitter(falling, wall);
    float farthest = 0;
    for (int i = 0; i < 60; ++i)
    {
        emitter->update(0.01f, {});
        farthest = std::max(farthest, emitter->getParticles()[0].position.x);
    }
    EXPECT_NEAR(farthest, 50, 1.1f);
    EXPECT_LT(emitter->getParticles()[0].position.x, 45);

    emitter = makeEmitter(falling + R"( bDestroyForCollision="1")", wall);
    emitter->update(0.01f, {});
    emitter->emitting = false;
    // After 0.49 s it has gone 49 units at most, short of the wall at 50; the next 0.02 s take it
    // there.
    emitter->update(0.48f, {});
    EXPECT_EQ(emitter->getParticles().size(), 1u);
    emitter->update(0.02f, {});
    EXPECT_TRUE(emitter->getParticles().empty());
}

}
