#pragma once

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

// Names in order, some of them perhaps twice. They lie side by side, since the game knows thousands of reactions.
class SortedNames
{
public:
    SortedNames() = default;
    SortedNames(std::initializer_list<std::string> list) : names(list) { std::ranges::sort(names); }

    void insert(std::string name) { names.insert(std::ranges::upper_bound(names, name), std::move(name)); }
    bool contains(const std::string& name) const { return std::ranges::binary_search(names, name); }
    std::size_t count(const std::string& name) const { return std::ranges::equal_range(names, name).size(); }

    auto begin() const { return names.begin(); }
    auto end() const { return names.end(); }
    auto rbegin() const { return names.rbegin(); }
    std::size_t size() const { return names.size(); }
    bool empty() const { return names.empty(); }
    bool operator==(const SortedNames&) const = default;

private:
    std::vector<std::string> names;
};
