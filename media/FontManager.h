#pragma once

#include "core/Published.h"
#include "framework/ScalingFont.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

// The fonts of "fontconfig.xml" by their names.
class FontManager
{
public:
    ~FontManager();
    bool load(const std::string& path);
    ScalingFont* getFont(const std::string& name) const;    // null when unknown; stays valid over rebuild
    void rebuild(const std::string& language);              // some languages have font files of their own

private:
    struct Source
    {
        std::string file;
        float size = 0;
        bool operator==(const Source&) const = default;
    };
    struct Entry
    {
        std::string name, language;
        Source source;
    };
    struct Font
    {
        Source source;
        std::unique_ptr<ScalingFont> scaling;
    };

    std::vector<Entry> entries;
    std::unordered_map<std::string, Font> fonts;
    Published<FontManager> published{this};
};

inline FontManager* getFontManager()
{
    return Published<FontManager>::get();
}
