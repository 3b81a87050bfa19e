/*
 * Runs effectors in parallel over a shared list of entries. While an update or finish is under
 * way, removal only empties an entry, and tidy erases the empty ones when the last such pass ends.
 * This keeps indices valid although callbacks may add, remove or delete the group.
 */
#include "ui/animation/EffectorGroup.h"

#include "framework/Batch.h"

#include <algorithm>
#include <utility>

EffectorGroup::EffectorGroup() : entries(std::make_shared<Entries>()) {}

EffectorGroup::~EffectorGroup()
{
    // Empties the entries that an update under way still walks through, so that it finds nothing
    // more to run.
    clear();
}

void EffectorGroup::Entries::tidy()
{
    if (updates == 0)
        std::erase_if(*this, [](const Entry& entry) { return !entry.effector; });
}

void EffectorGroup::add(std::shared_ptr<Effector> effector, const std::string& name)
{
    if (effector)
        entries->push_back({std::move(effector), name});
}

void EffectorGroup::addEffector(std::unique_ptr<Effector> effector)
{
    add(std::move(effector), "");
}

void EffectorGroup::addEffector(Effector* effector)
{
    addNamedEffector(effector, "");
}

void EffectorGroup::addNamedEffector(std::unique_ptr<Effector> effector, const std::string& name)
{
    add(std::move(effector), name);
}

void EffectorGroup::addNamedEffector(Effector* effector, const std::string& name)
{
    add(std::shared_ptr<Effector>(std::shared_ptr<Effector>(), effector), name);    // owns nothing
}

template <class Condition> void EffectorGroup::removeIf(Condition condition)
{
    for (Entry& entry : *entries)
        if (entry.effector && condition(entry))
            entry.effector.reset();
    entries->tidy();
}

void EffectorGroup::removeByName(const std::string& name)
{
    removeIf([&](const Entry& entry) { return !name.empty() && entry.name == name; });
}

void EffectorGroup::removeAt(size_t position)
{
    // The condition is asked only for entries that still hold an effector, so emptied ones do not
    // count. Position 1 fails on the first, falls to 0 and matches the second; then it wraps to
    // the largest size_t and matches no more.
    removeIf([&](const Entry&) { return position-- == 0; });
}

void EffectorGroup::clear()
{
    removeIf([](const Entry&) { return true; });
}

Effector* EffectorGroup::findByName(const std::string& name) const
{
    for (const Entry& entry : *entries)
        if (entry.effector && !name.empty() && entry.name == name)
            return entry.effector.get();
    return nullptr;
}

size_t EffectorGroup::size() const
{
    return std::count_if(entries->begin(), entries->end(), [](const Entry& entry) { return !!entry.effector; });
}

void EffectorGroup::update(double elapsedMs)
{
    const auto running = entries;    // whoever hears that one has finished may change or delete this group
    // A count rather than a flag, because a callback may start another update or finish on the
    // same list.
    ++running->updates;
    // Index and size are read anew each turn: a callback may add entries, which can move the
    // vector's storage. Those added run in this same pass.
    for (size_t i = 0; i < running->size(); ++i)
    {
        // This copy keeps an owned effector alive when its own callback removes it.
        const std::shared_ptr<Effector> effector = (*running)[i].effector;
        if (!effector)
            continue;
        effector->update(elapsedMs);
        if (effector->duration > 0 && effector->getActiveTime() > 0 && !effector->unclamped)
            answerAtOnce();    // it has a beginning and an end, so the player follows it
        if (effector->isFinished())
            (*running)[i].effector.reset();
    }
    --running->updates;
    running->tidy();
}

void EffectorGroup::draw()
{
    for (const Entry& entry : *entries)
        if (entry.effector)
            entry.effector->draw();
}

bool EffectorGroup::isFinished() const
{
    return std::all_of(entries->begin(), entries->end(),
                       [](const Entry& entry) { return !entry.effector || entry.effector->isFinished(); });
}

void EffectorGroup::finish()
{
    const auto running = entries;
    ++running->updates;
    // The entry is emptied before its effector finishes, so a nested finish or update cannot run
    // it a second time.
    for (size_t i = 0; i < running->size(); ++i)
        if (const std::shared_ptr<Effector> effector = std::exchange((*running)[i].effector, nullptr))
            effector->finish();
    --running->updates;
    running->tidy();
}
