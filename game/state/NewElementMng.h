#pragma once

#include <map>
#include <string>

// How many discoveries in a group, or of an element, the player has not looked at yet.
class NewElementMng
{
public:
    int get(const std::string& name) const
    {
        const auto counter = counters.find(name);
        return counter == counters.end() ? 0 : counter->second;
    }
    void increment(const std::string& name) { ++counters[name]; }
    void remove(const std::string& name) { counters.erase(name); }
    void clear() { counters.clear(); }
    const std::map<std::string, int>& getAll() const { return counters; }
    void set(const std::string& name, int count) { counters[name] = count; }

private:
    std::map<std::string, int> counters;
};
