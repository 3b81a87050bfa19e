#pragma once

#include <map>
#include <string>

// A text for each key, in key order.
template <class Key> class PropertyMap
{
public:
    virtual ~PropertyMap() = default;

    bool has(const Key& key) const { return values.count(key) > 0; }

    // Created empty when missing.
    std::string& get(const Key& key) { return values[key]; }

    void set(const Key& key, const std::string& value)
    {
        if (has(key))
            get(key) = value;
        else
            add(key, value);
    }

    // Only when the key is missing.
    virtual void add(const Key& key, const std::string& value) { values.try_emplace(key, value); }

    void remove(const Key& key) { values.erase(key); }
    void clear() { values.clear(); }
    const std::map<Key, std::string>& entries() const { return values; }

private:
    std::map<Key, std::string> values;
};

using PropertyContainer = PropertyMap<std::string>;

namespace im
{
using PropertyContainer = PropertyMap<int>;    // of graphic objects and grid cells
}

std::string getPropertyOr(const PropertyContainer* properties, const std::string& key, const std::string& fallback);
