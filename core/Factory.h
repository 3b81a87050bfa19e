#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace im
{
class FactoryObject
{
public:
    virtual ~FactoryObject() = default;
};
}

using FactoryCreator = std::function<im::FactoryObject*()>;
// The classes that data files name: layouts, widgets, actions. Each folder registers its own at start.
std::map<std::string, FactoryCreator>& factoryRegistry();

template <class T, class... Values> void registerFactory(const std::string& name, const Values&... values)
{
    factoryRegistry()[name] = [values...] { return new T(values...); };
}

// Null when the name is unknown or belongs to another kind of object.
template <class T> std::unique_ptr<T> createObject(const std::string& name)
{
    auto entry = factoryRegistry().find(name);
    if (name.empty() || entry == factoryRegistry().end())
        return nullptr;
    std::unique_ptr<im::FactoryObject> object(entry->second());
    T* wanted = dynamic_cast<T*>(object.get());
    if (wanted)
        object.release();
    return std::unique_ptr<T>(wanted);
}
