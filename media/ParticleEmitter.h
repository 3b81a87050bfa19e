#pragma once

#include "core/Geometry.h"
#include "framework/Graphics.h"
#include "media/ImageManager.h"

#include <memory>
#include <string>
#include <vector>

class TiXmlElement;

// What a particle file says about one emitter. Times are in seconds, angles in radians, colours from 0 to 1. A spread
// is the most that chance adds to the value before it.
struct EmitterDefinition
{
    explicit EmitterDefinition(const TiXmlElement* element);

    int maxParticles, particlesAtOnce;
    float interval, minLife, maxLife;

    ofPoint center;
    enum Area
    {
        Rectangle,
        Disc,
        Mask    // the visible pixels of a picture
    };
    int area;
    float areaWidth, areaHeight, areaRadius;
    std::vector<ofPoint> maskPoints;    // from the picture's centre

    enum Shape
    {
        Square,
        Sprite,
        AnimatedSprite    // a strip of square frames
    };
    int shape;
    std::string sprite;
    float frames, framesPerSecond;
    bool startsAtAnyFrame;
    float startSize, startSizeSpread, endSize;

    struct Color
    {
        float red, green, blue, alpha;
    };
    Color colors[3];
    float colorTurn, alphaTurn;    // parts of the life until the second colour is reached
    enum Blending
    {
        Alpha,
        Additive,
        Both
    };
    int blending;

    float angle, angleSpread, speed, speedSpread, acceleration, accelerationSpread;
    float gravity;
    ofPoint wind;
    float rotationSpeed;
    bool turnsDirection;     // with its picture
    bool leavesParticles;    // where they are when the system moves
    bool diesAtWalls;        // instead of bouncing off
    std::vector<std::pair<ofPoint, ofPoint>> walls;
};

class ParticleEmitter
{
public:
    struct Particle
    {
        float age = 0, life;
        ofPoint position, direction, bounce;
        float speed, acceleration, fallSpeed = 0;
        float size, growth, rotation = 0, frame = 0;
        EmitterDefinition::Color color;
    };

    explicit ParticleEmitter(std::shared_ptr<const EmitterDefinition> definition);

    void update(float seconds, const ofPoint& systemPosition);
    void draw(const ofPoint& systemPosition);
    void clear() { particles.clear(); }
    const std::vector<Particle>& getParticles() const { return particles; }

    bool emitting = true;
    bool leavesParticles;    // starts as the definition's

private:
    Particle makeParticle(const ofPoint& origin) const;
    ofPoint chooseStart() const;
    bool updateParticle(Particle& particle, float seconds, const ofPoint& origin) const;    // false: it dies
    void updateColor(Particle& particle, float seconds) const;
    bool moveParticle(Particle& particle, const ofPoint& move, float seconds, const ofPoint& origin) const;
    void addQuad(const Particle& particle, const ofPoint& origin);

    std::shared_ptr<const EmitterDefinition> definition;
    HeldImage image;
    float sinceEmission = 0;
    std::vector<Particle> particles;
    std::vector<TexturedVertex> corners;    // of the quads drawn last
};
