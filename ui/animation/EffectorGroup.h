#pragma once

#include "ui/animation/Effector.h"

#include <memory>
#include <string>
#include <vector>

// Plays its effectors side by side and lets go of those that have finished. Finished: empty. The group may be cleared,
// filled or searched by what its effectors call.
class EffectorGroup : public Effector
{
public:
    EffectorGroup();
    ~EffectorGroup() override;

    void addEffector(std::unique_ptr<Effector> effector);    // owned
    void addEffector(Effector* effector);                    // stays the caller's
    void addNamedEffector(std::unique_ptr<Effector> effector, const std::string& name);
    void addNamedEffector(Effector* effector, const std::string& name);
    Effector* findByName(const std::string& name) const;    // the first of that name, or null
    void removeByName(const std::string& name);             // all of that name
    void removeAt(size_t position);                         // without finishing it
    void clear();
    size_t size() const;
    bool isEmpty() const { return size() == 0; }

    void update(double elapsedMs) override;
    void draw() override;
    bool isFinished() const override;
    void finish() override;    // each at its end, and gone

private:
    struct Entry
    {
        std::shared_ptr<Effector> effector;    // null: removed during an update
        std::string name;
    };
    // Shared with an update under way, so that what runs outlives the group.
    struct Entries : std::vector<Entry>
    {
        void tidy();    // once no update is under way
        int updates = 0;
    };

    void add(std::shared_ptr<Effector> effector, const std::string& name);
    template <class Condition> void removeIf(Condition condition);

    std::shared_ptr<Entries> entries;
};
