/*
 * Builds a table from group name to picture path, rectangle and colour out of the layers of an XML
 * file, and answers look-ups from it. loadImages has to run first, since the other methods only
 * read the table and find nothing in an empty one. Pictures are cached by path apart from the
 * table, so groups that share a path share one picture.
 */
#include "game/widgets/GroupImagesManager.h"

#include "core/Xml.h"
#include "media/BackgroundLayers.h"
#include "media/ImageLoaderThread.h"

#include <algorithm>

void GroupImagesManager::loadImages(const std::string& path)
{
    // Set before the file is read, so it tells that loading was tried, even if it failed.
    loaded = true;
    TiXmlDocument document;
    std::map<std::string, uint32_t> colors;
    std::map<std::string, std::vector<BackgroundLayer>> layers;
    if (!loadXmlDocument(document, path) || !readBackgroundLayers(document, colors, layers))
        return;

    for (const auto& [path, groupsOfPicture] : layers)
        for (const BackgroundLayer& layer : groupsOfPicture)
        {
            const auto color = colors.find(layer.name);
            // The first layer of a name wins. A later one with the same name is dropped here but
            // still counts for maxSize below.
            groups.try_emplace(layer.name,
                               Entry{"groups/" + path, layer.rect, color == colors.end() ? 0xFFFFFFFF : color->second});
            maxSize.x = std::max(maxSize.x, layer.rect.width);
            maxSize.y = std::max(maxSize.y, layer.rect.height);
        }
}

ImageRegion GroupImagesManager::getGroupImage(const std::string& group) const
{
    const auto entry = groups.find(group);
    if (entry == groups.end())
        return {};
    return {ElementImagesManager2::getImage(entry->second.path, images), entry->second.rect};
}

void GroupImagesManager::preload(const Game::GroupMap& shown) const
{
    for (const auto& [name, group] : shown)
        if (const auto entry = groups.find(name); entry != groups.end() && !images.contains(entry->second.path))
            preloadImage(entry->second.path, 1);    // groups show before their elements
}

uint32_t GroupImagesManager::getColor(const std::string& group) const
{
    const auto entry = groups.find(group);
    return entry == groups.end() ? 0xFFFFFFFF : entry->second.color;
}
