#pragma once

#include <map>
#include <string>
#include <vector>

// Texts of the form "level = 3;score = 120;". Nothing is escaped, so names and values hold no ";".
class KeyValueMap
{
public:
    explicit KeyValueMap(const std::string& text = "");
    void parse(const std::string& text);
    std::string toString() const;

    bool has(const std::string& key) const;
    std::string getString(const std::string& key, const std::string& fallback = "") const;
    int getInt(const std::string& key) const;
    float getFloat(const std::string& key, float fallback = 0) const;
    // Leaves the list unchanged when the key is missing.
    void getList(const std::string& key, const std::string& separators, std::vector<std::string>& list) const;

    void setString(const std::string& key, const std::string& value);
    void setInt(const std::string& key, int value);
    void setFloat(const std::string& key, float value);
    void setList(const std::string& key, const std::vector<std::string>& list, const std::string& separator);

private:
    std::map<std::string, std::string> values;
};
