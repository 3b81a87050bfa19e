#include "DrawnPictures.h"

#include <filesystem>
#include <fstream>
#include <set>

namespace fs = std::filesystem;

static std::set<std::string> drawn;

void saveDrawnPicture(const Picture& picture, const std::string& path)
{
    savePng(picture, path);
    drawn.insert(path);
}

void removeFormerPictures(const std::string& runName)
{
    const fs::path list = runName + ".drawn";
    std::ifstream former(list);
    for (std::string path; std::getline(former, path);)
    {
        const bool isElsewhereNow = fs::exists(path) && fs::last_write_time(path) > fs::last_write_time(list);
        if (!drawn.contains(path) && !isElsewhereNow)
            fs::remove(path);
    }

    std::ofstream current(list);
    for (const std::string& path : drawn)
        current << path << "\n";
}
