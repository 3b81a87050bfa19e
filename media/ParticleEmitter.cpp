/*
 * Simulates and draws the particles of one emitter. An EmitterDefinition is read from an XML
 * element and then shared as const with ParticleEmitter, which owns the live particles. update
 * adds a batch when the interval is over, then sends each particle through updateParticle, which
 * changes its colour and moves it, and drops those that report their death. draw turns the rest
 * into quads and paints them with one or two blendings. leavesParticles decides whether stored
 * positions include the emitter's origin, so changing it while particles live shifts them by that
 * origin.
 */
#include "media/ParticleEmitter.h"

#include "core/Random.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "media/ImageManager.h"

#include <algorithm>
#include <cmath>

namespace
{

EmitterDefinition::Color readColor(const TiXmlElement* element, const std::string& name)
{
    return {getXmlAttributeFloat(element, name + "R"), getXmlAttributeFloat(element, name + "G"),
            getXmlAttributeFloat(element, name + "B"), getXmlAttributeFloat(element, name + "A")};
}

std::vector<std::pair<ofPoint, ofPoint>> readWalls(const TiXmlElement* element)
{
    std::vector<std::pair<ofPoint, ofPoint>> walls;
    for (auto* line : getXmlChildren(element, "collisionList"))
    {
        const TiXmlElement* point = line->FirstChildElement("Point");
        // Points form an open chain: A, B and C give the walls AB and BC, a single point none.
        for (; point && point->NextSiblingElement("Point"); point = point->NextSiblingElement("Point"))
        {
            const auto* next = point->NextSiblingElement("Point");
            walls.push_back({{getXmlAttributeFloat(point, "x"), getXmlAttributeFloat(point, "y")},
                             {getXmlAttributeFloat(next, "x"), getXmlAttributeFloat(next, "y")}});
        }
    }
    return walls;
}

std::vector<ofPoint> readMask(const std::string& name)
{
    ImageManager* images = getImageManager();
    const ScalingImage* mask = images ? images->getImage(name, {.keepPixels = true}) : nullptr;
    if (!mask)
        return {};

    std::vector<ofPoint> points;
    const int width = mask->getPixelWidth(), height = mask->getPixelHeight();
    const int bytes = mask->getBitsPerPixel() / 8;
    // Converts pixels to units: in a picture 200 pixels but 100 units wide, the leftmost pixel
    // lies at (0 - 100) * 0.5 = -50.
    const float unit = mask->getWidth() / width;
    const uint8_t* pixel = mask->getPixels();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, pixel += bytes)
            if (bytes < 4 || pixel[3] >= 128)
                points.push_back({(x - width / 2.0f) * unit, (y - height / 2.0f) * unit});
    // Only the points are kept, so the image can go at once.
    images->releaseImage(name);
    return points;
}

// Changes a value without passing its target.
float approach(float value, float target, float change)
{
    // The sign of `change` tells which side to stop at: 0.9 + 0.2 towards 1 gives 1, and 0.1 - 0.2
    // towards 0 gives 0.
    return change > 0 ? std::min(value + change, target) : std::max(value + change, target);
}

}

EmitterDefinition::EmitterDefinition(const TiXmlElement* element)
{
    const auto number = [&](const char* name) { return getXmlAttributeFloat(element, name); };
    const auto whole = [&](const char* name) { return getXmlAttributeInt(element, name); };

    maxParticles = whole("maxParticles");
    particlesAtOnce = whole("numGenerateParticle");
    interval = number("timeForGenerate");
    minLife = number("minLifeTime");
    maxLife = number("maxLifeTime");

    center = {number("posX"), number("posY")};
    area = whole("typeResp");
    areaWidth = number("quadRespSizeX");
    areaHeight = number("quadRespSizeY");
    areaRadius = number("sphereRespRad");
    maskPoints = readMask(getXmlAttribute(element, "respMaskName"));

    shape = whole("partType");
    sprite = getXmlAttribute(element, "spriteName");
    frames = number("numAnimFrame");
    framesPerSecond = number("animSpeed");
    startsAtAnyFrame = whole("bRndStartFrame");
    startSize = number("startSize0");
    // For the size the file gives both ends, so 10 and 16 become 10 with a spread of 6. The second
    // numbers of angle, speed and acceleration are taken as spreads directly.
    startSizeSpread = number("startSize1") - startSize;
    endSize = number("endSize");

    colors[0] = readColor(element, "color1");
    colors[1] = readColor(element, "color2");
    colors[2] = readColor(element, "color3");
    colorTurn = number("dtColor");
    alphaTurn = number("dtAlpha");
    blending = whole("blendType");

    angle = number("startAngleMove0");
    angleSpread = number("startAngleMove1");
    speed = number("startSpeed0");
    speedSpread = number("startSpeed1");
    acceleration = number("acceleration0");
    accelerationSpread = number("acceleration1");
    gravity = number("gravityForce");
    wind = ofPoint{number("windDirX"), number("windDirY")} * number("windForce");
    rotationSpeed = number("speedRotation");
    turnsDirection = whole("bRotateMoveVector");
    leavesParticles = whole("posType");
    diesAtWalls = whole("bDestroyForCollision");
    walls = readWalls(element);
}

// leavesParticles is declared before `definition` and so is initialised first, while `emitter`
// still holds the pointer. Swapping the two members would read it after the move.
ParticleEmitter::ParticleEmitter(std::shared_ptr<const EmitterDefinition> emitter)
    : leavesParticles(emitter->leavesParticles), definition(std::move(emitter))
{
    // Squares keep an empty image, by which addQuad tells them from sprites.
    if (definition->shape != EmitterDefinition::Square)
        image = holdImage(definition->sprite);
}

void ParticleEmitter::update(float seconds, const ofPoint& systemPosition)
{
    const ofPoint origin = systemPosition + definition->center;
    sinceEmission += seconds;
    if (emitting && sinceEmission >= definition->interval)
    {
        // Time beyond the interval is not carried over, so one update gives one batch at most,
        // however long it was.
        sinceEmission = 0;
        // A batch comes whole or not at all: with 8 alive, 3 at once and at most 10, none are
        // made, and the next try comes a full interval later.
        if (static_cast<int>(particles.size()) + definition->particlesAtOnce <= definition->maxParticles)
            for (int i = 0; i < definition->particlesAtOnce; ++i)
                particles.push_back(makeParticle(origin));
    }
    // One pass updates the particles and removes the dead. New ones take part, so they have
    // already aged by `seconds` when first drawn.
    std::erase_if(particles, [&](Particle& particle) { return !updateParticle(particle, seconds, origin); });
}

ParticleEmitter::Particle ParticleEmitter::makeParticle(const ofPoint& origin) const
{
    const EmitterDefinition& kind = *definition;
    Particle particle;
    particle.life = kind.minLife + randomFloat() * (kind.maxLife - kind.minLife);
    particle.position = chooseStart();
    if (leavesParticles)
        particle.position = particle.position + origin;
    particle.size = kind.startSize + randomFloat() * kind.startSizeSpread;
    // Change per second that reaches the end size just as life ends: from 20 to 10 in 2 seconds it
    // is -5.
    particle.growth = (kind.endSize - particle.size) / particle.life;
    if (kind.startsAtAnyFrame)
        particle.frame = randomFloat() * kind.frames;
    particle.color = kind.colors[0];

    const float angle = kind.angle + randomFloat() * kind.angleSpread;
    // y grows downwards, so the sine is negated to let positive angles point up: a quarter turn
    // gives (0, -1).
    particle.direction = {std::cos(angle), -std::sin(angle)};
    particle.speed = kind.speed + randomFloat() * kind.speedSpread;
    particle.acceleration = kind.acceleration + randomFloat() * kind.accelerationSpread;
    return particle;
}

ofPoint ParticleEmitter::chooseStart() const
{
    switch (definition->area)
    {
    case EmitterDefinition::Rectangle:
        return {(randomFloat() - 0.5f) * definition->areaWidth, (randomFloat() - 0.5f) * definition->areaHeight};
    case EmitterDefinition::Disc:
    {
        // The radius is chosen evenly, not the surface, so starts lie denser towards the centre:
        // half of them fall into the inner quarter of the disc.
        const float angle = randomFloat() * 6.28f, radius = randomFloat() * definition->areaRadius;
        return {std::cos(angle) * radius, std::sin(angle) * radius};
    }
    case EmitterDefinition::Mask:
        // An empty mask falls through to the emitter's centre, as does an area value not listed
        // here.
        if (!definition->maskPoints.empty())
            return definition->maskPoints[randomFloat() * definition->maskPoints.size()];
    }
    return {};
}

bool ParticleEmitter::updateParticle(Particle& particle, float seconds, const ofPoint& origin) const
{
    const EmitterDefinition& kind = *definition;
    particle.age += seconds;
    // Has to come before updateColor, which relies on the age being below the life.
    if (particle.age >= particle.life)
        return false;

    updateColor(particle, seconds);
    particle.frame += seconds * kind.framesPerSecond;
    // With 4 frames, 3.9 still shows the last one and 4.0 starts again at 0; what lies beyond is
    // dropped.
    if (std::floor(particle.frame) >= kind.frames)
        particle.frame = 0;
    particle.size = approach(particle.size, kind.endSize, seconds * particle.growth);

    // Taken before the speeds change below, so gravity and acceleration show from the next update
    // on.
    ofPoint move = particle.direction * particle.speed + kind.wind + ofPoint{0, particle.fallSpeed};
    if (!kind.diesAtWalls)
        move = move + particle.bounce;
    // Fades by a twentieth per update, whatever `seconds` is; about half is left after 14 updates.
    particle.bounce = particle.bounce * 0.95f;
    particle.fallSpeed += seconds * 10 * kind.gravity;
    particle.speed += seconds * 100 * particle.acceleration;

    const float turn = seconds * kind.rotationSpeed;
    particle.rotation -= turn;
    if (kind.turnsDirection)
    {
        const auto [x, y, z] = particle.direction;
        // Turns the direction the same way as the picture: for a quarter turn (1, 0) becomes (0,
        // -1), just as addQuad turns a corner when the rotation is a quarter less.
        particle.direction = {x * std::cos(turn) + y * std::sin(turn), y * std::cos(turn) - x * std::sin(turn)};
    }
    return moveParticle(particle, move * seconds, seconds, origin);
}

// Towards the second colour first, then towards the third.
void ParticleEmitter::updateColor(Particle& particle, float seconds) const
{
    const auto change = [&](float EmitterDefinition::Color::*channel, float turn)
    {
        // Keeps `time` above zero for the division below: a turn of 0 is never early, and a turn
        // of 1 stays early until the particle dies.
        const bool early = particle.age < turn * particle.life;
        const float from = definition->colors[early ? 0 : 1].*channel;
        const float to = definition->colors[early ? 1 : 2].*channel;
        const float time = (early ? turn : 1 - turn) * particle.life;
        float& value = particle.color.*channel;
        // The step is constant within each part: from 0 to 1 with a turn of 0.25 and a life of 4
        // seconds, the value rises by 1 per second for the first second.
        value = approach(value, to, (to - from) * seconds / time);
    };
    change(&EmitterDefinition::Color::red, definition->colorTurn);
    change(&EmitterDefinition::Color::green, definition->colorTurn);
    change(&EmitterDefinition::Color::blue, definition->colorTurn);
    change(&EmitterDefinition::Color::alpha, definition->alphaTurn);
}

bool ParticleEmitter::moveParticle(Particle& particle, const ofPoint& move, float seconds, const ofPoint& origin) const
{
    // Walls do not move with the system, so a position relative to it needs the origin before the
    // two are compared.
    const ofPoint start = leavesParticles ? particle.position : particle.position + origin;
    // The first wall crossed in list order decides, even if another is nearer.
    for (const auto& [from, to] : definition->walls)
    {
        if (!segmentsIntersect(start, start + move, from, to))
            continue;
        if (definition->diesAtWalls)
            return false;

        // It stays this side of the wall and bounces off with three quarters of its speed.
        const ofPoint wall = normalizeVector(to - from), way = normalizeVector(move);
        const float along = way.x * wall.x + way.y * wall.y;
        // Mirrors the way at the wall: (0.6, 0.8) against a level wall gives (0.6, -0.8). Dividing
        // by `seconds` turns the step back into a speed, since updateParticle multiplies by it
        // again: 3 units in 0.1 seconds bounce off at 22.5 per second.
        particle.bounce = (wall * (2 * along) - way) * (std::hypot(move.x, move.y) * 0.75f / seconds);
        // Otherwise the old speed would push it straight back into the wall.
        particle.fallSpeed = particle.speed = 0;
        return true;
    }
    particle.position = particle.position + move;
    return true;
}

void ParticleEmitter::draw(const ofPoint& systemPosition)
{
    const ofPoint origin = leavesParticles ? ofPoint() : systemPosition + definition->center;
    corners.clear();
    for (const Particle& particle : particles)
        addQuad(particle, origin);

    // The two conditions overlap on purpose: Both meets each of them and paints the same quads
    // twice.
    if (definition->blending != EmitterDefinition::Additive)
    {
        ofEnableAlphaBlending();
        drawQuads(image.get(), corners.data(), corners.size());
    }
    if (definition->blending != EmitterDefinition::Alpha)
    {
        ofEnableAdditiveBlending();
        drawQuads(image.get(), corners.data(), corners.size());
        // Later drawing finds alpha blending on again.
        ofEnableAlphaBlending();
    }
}

void ParticleEmitter::addQuad(const Particle& particle, const ofPoint& origin)
{
    // A shape value beyond the known ones draws nothing.
    if (definition->shape > EmitterDefinition::AnimatedSprite)
        return;

    // With a size of 5 a sprite reaches from -2.5 to 2.5 around its place, a plain square from -2
    // to 3.
    const int size = roundToInt(particle.size);
    const int x = roundToInt(particle.position.x + origin.x), y = roundToInt(particle.position.y + origin.y);
    // Plain squares keep to whole units.
    const float near = image ? size / -2.0f : -(size / 2), far = near + size;
    const float cosine = std::cos(particle.rotation), sine = std::sin(particle.rotation);

    // A sprite's frames are as wide as it is high.
    const float width = image ? image->getHeight() / image->getWidth() : 1;
    // In a strip of 256 by 64 a frame is 0.25 wide, so frame 2.7 shows the part from 0.5 to 0.75.
    const float left = definition->shape == EmitterDefinition::AnimatedSprite ? std::floor(particle.frame) * width : 0;

    const auto& [red, green, blue, alpha] = particle.color;
    // Clamped first, as a part above 1 would spill into the neighbouring byte; adding 0.5 rounds
    // to the nearest. Full red at half alpha becomes 0x80FF0000.
    const auto byte = [](float part) { return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    const uint32_t color = byte(alpha) << 24 | byte(red) << 16 | byte(green) << 8 | byte(blue);

    // Applied last, so the rounding above is to units, not to screen pixels.
    const float scale = ScreenMetrics::instance().contentScale;
    const auto corner = [&](float dx, float dy, float u, float v) {
        return TexturedVertex{(x + dx * cosine - dy * sine) * scale, (y + dx * sine + dy * cosine) * scale, u, v,
                              color};
    };
    // Four corners per particle, in order around the quad; swapping two would cross its edges.
    corners.insert(corners.end(), {corner(near, near, left, 0), corner(far, near, left + width, 0),
                                   corner(far, far, left + width, 1), corner(near, far, left, 1)});
}
