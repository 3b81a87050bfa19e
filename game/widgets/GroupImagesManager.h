#pragma once

#include "core/Published.h"
#include "game/ElementImagesManager2.h"

// The pictures and colours of all groups of elements, as "groups/groups.xml" names them. A picture is loaded when it is
// first asked for.
class GroupImagesManager
{
public:
    void loadImages(const std::string& path);                     // once
    ImageRegion getGroupImage(const std::string& group) const;    // empty for an unknown group
    void preload(const Game::GroupMap& shown) const;              // decodes their pictures beside the game
    uint32_t getColor(const std::string& group) const;            // white when it has none
    const ofPoint& getMaxSize() const { return maxSize; }         // of all pictures
    bool isLoaded() const { return loaded; }

private:
    struct Entry
    {
        std::string path;
        ofRectangle rect;
        uint32_t color = 0xFFFFFFFF;
    };
    std::map<std::string, Entry> groups;
    mutable ElementImagesManager2::ImageMap images;    // by path
    ofPoint maxSize;
    bool loaded = false;
    Published<GroupImagesManager> published{this};
};

inline GroupImagesManager* getGroupImages()
{
    return Published<GroupImagesManager>::get();
}
