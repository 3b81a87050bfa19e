#pragma once

// What starts anew with another player; constructors of subclasses call addToReloadList(this).
class IReload
{
public:
    virtual ~IReload();    // leaves the list
    virtual void reload() = 0;
    static void addToReloadList(IReload* object);    // once, at the end; null ignored
    static void removeFromReloadList(IReload* object);
    static void reloadAll();      // in list order; an object that goes away meanwhile is skipped
    static bool isReloading();    // some still hold what belongs to the former player
};
