#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

// For tests: a folder that nobody has used before, not even a test that was killed. It goes with all that lies there.
class TestFolder
{
public:
    TestFolder() : place((std::filesystem::temp_directory_path() / "quorvane-XXXXXX").string())
    {
        if (!mkdtemp(place.data()))
            throw std::runtime_error("There is no room for " + place);
    }
    ~TestFolder()
    {
        std::error_code error;
        std::filesystem::remove_all(place, error);
    }
    TestFolder(const TestFolder&) = delete;
    const std::string& path() const { return place; }

private:
    std::string place;
};
