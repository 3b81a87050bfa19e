/*
 * Runs a group of particle emitters as one effect at a shared position. loadParticleSystem builds
 * the group from an XML file, and most other calls are passed on to each emitter in turn. A new
 * position is only stored; the emitters get it with the next update or draw.
 */
#include "media/ParticleSystem.h"

#include "core/Xml.h"
#include "media/ParticleEmitter.h"

#include <algorithm>
#include <ranges>
#include <unordered_map>

ParticleSystem::ParticleSystem() = default;
// Defined here because destroying the unique_ptrs needs the whole ParticleEmitter, which the
// header only declares.
ParticleSystem::~ParticleSystem() = default;

void ParticleSystem::update(double hundredths)
{
    for (const auto& emitter : emitters)
        emitter->update(hundredths * 0.01, position);
}

void ParticleSystem::draw()
{
    // The file's first emitter is drawn last and so lies on top.
    for (const auto& emitter : std::views::reverse(emitters))
        emitter->draw(position);
}

void ParticleSystem::setPosition(float x, float y)
{
    position = {x, y};
}

void ParticleSystem::setGlobalCoordinates(bool on)
{
    for (const auto& emitter : emitters)
        emitter->leavesParticles = on;
}

void ParticleSystem::restart()
{
    for (const auto& emitter : emitters)
        emitter->clear();
}

void ParticleSystem::stopEmitting()
{
    for (const auto& emitter : emitters)
        emitter->emitting = false;
}

bool ParticleSystem::isFinished() const
{
    // A system without emitters counts as finished.
    return std::ranges::all_of(emitters, [](const auto& emitter)
                               { return !emitter->emitting && emitter->getParticles().empty(); });
}

void ParticleSystem::destroy()
{
    emitters.clear();
}

std::unique_ptr<ParticleSystem> loadParticleSystem(const std::string& path)
{
    using Definitions = std::vector<std::shared_ptr<const EmitterDefinition>>;
    static std::unordered_map<std::string, Definitions> files;    // each is read once

    // A path that fails to load keeps its empty list and is not tried again. Systems from one path
    // share the definitions but own their emitters.
    const auto [file, isNew] = files.try_emplace(path);
    TiXmlDocument document;
    if (isNew && loadXmlDocument(document, path))
        for (auto* emitter : getXmlChildren(document.RootElement(), "ParticleEmitter"))
            file->second.push_back(std::make_shared<const EmitterDefinition>(emitter));

    auto system = std::make_unique<ParticleSystem>();
    for (const auto& definition : file->second)
        system->emitters.push_back(std::make_unique<ParticleEmitter>(definition));
    return system;
}
