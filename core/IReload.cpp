/*
 * Keeps one list of objects for the whole program and reloads them in the order in which they
 * joined. It takes no lock, so joining, leaving and reloading belong on one thread.
 */
#include "core/IReload.h"

#include <algorithm>
#include <vector>

namespace
{
// Never destroyed, because the last of its members leave it while the program ends.
std::vector<IReload*>& reloadList()
{
    static auto& list = *new std::vector<IReload*>;
    return list;
}

bool isListed(const IReload* object)
{
    const auto& list = reloadList();
    return std::find(list.begin(), list.end(), object) != list.end();
}

bool reloading = false;
}

IReload::~IReload()
{
    removeFromReloadList(this);
}

void IReload::addToReloadList(IReload* object)
{
    if (object && !isListed(object))
        reloadList().push_back(object);
}

void IReload::removeFromReloadList(IReload* object)
{
    std::erase(reloadList(), object);
}

void IReload::reloadAll()
{
    reloading = true;
    // A copy, because a reload may add or remove objects and so upset a loop over the list itself.
    // Objects added meanwhile wait for the next round.
    const std::vector<IReload*> objects = reloadList();
    for (IReload* object : objects)
    {
        // Looks only at the pointer, which may belong to an object already destroyed.
        if (isListed(object))
            object->reload();
    }
    reloading = false;
}

bool IReload::isReloading()
{
    return reloading;
}
