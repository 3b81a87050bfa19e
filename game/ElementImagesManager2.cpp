/*
 * Finds what the icon of an element is drawn from: its picture, overlay, frame, label and label
 * colour. Frames and the other layers are fetched at once by loadStyles, whereas load just notes
 * the atlas and rectangle of each icon. The atlas itself is fetched when getRect or getRect2 first
 * needs it, and preload can have it decoded before that. Images once fetched stay in one map,
 * which both ways of loading share.
 */
#include "game/ElementImagesManager2.h"

#include "core/LocalizedText.h"
#include "core/Log.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementFrameKind.h"
#include "media/BackgroundLayers.h"
#include "media/ImageLoaderThread.h"

#include <algorithm>

// TransparencyFrame has no entry, so getRectByIndex gives an empty region for it, though it does
// have a label.
static const std::map<int, std::string> styleImages = {
    {SolidFrame, "elements/border_solid.png"},
    {NoPairFrame, "elements/border_dotted.png"},
    {FinalFrame, "elements/border_gray.png"},
    {GhostFrame, "elements/border_orange.png"},
    {ElementImagesManager2::Shadow, "elements/border_shadow.png"},
    {ElementImagesManager2::SelectBorder, "elements/border_select.png"},
    {ElementImagesManager2::Substrate, "elements/substrate.png"},
};

static bool showsName(int style)
{
    return style == SolidFrame || style == NoPairFrame || style == FinalFrame || style == TransparencyFrame ||
           style == ElementImagesManager2::Substrate;
}

void ElementImagesManager2::loadStyles()
{
    for (const auto& [style, name] : styleImages)
    {
        const ImageRegion region = ImageRegion::fromImage(getImage(name, images));
        styles[style] = region;
        // Width and height grow separately, over all the layers: pictures of 100x80 and 90x95 give
        // 100x95.
        iconWidth = std::max(iconWidth, region.rect.width);
        iconHeight = std::max(iconHeight, region.rect.height);
    }
}

void ElementImagesManager2::load(const std::string& path, const std::map<std::string, LogicElementInfo>& elements)
{
    TiXmlDocument document;
    std::map<std::string, uint32_t> colors;
    std::map<std::string, std::vector<BackgroundLayer>> atlases;
    if (!loadXmlDocument(document, path) || !readBackgroundLayers(document, colors, atlases))
        return;

    // When two layers of the same kind name the same element, the later one replaces the earlier.
    // Layers that name no known element are dropped.
    for (const auto& [atlas, layers] : atlases)
        for (const BackgroundLayer& layer : layers)
            if (elements.contains(layer.name))
                (layer.addition == "1" ? overlays : icons)[layer.name] = {"elements/" + atlas, layer.rect};
    // An overlay may be missing without a word, an icon may not.
    for (const auto& [name, element] : elements)
        if (!icons.contains(name))
            ofLog(OF_WARNING, "%s: there is no icon of \"%s\"", path, name);
}

void ElementImagesManager2::preload(const std::string& element) const
{
    const auto place = icons.find(element);
    // The map isn't filled here; getImage still does that at the first use.
    if (place != icons.end() && !images.contains(place->second.atlas))
        preloadImage(place->second.atlas);
}

ImageRegion ElementImagesManager2::getRect(const std::string& element)
{
    return find(element, icons);
}

ImageRegion ElementImagesManager2::getRect2(const std::string& element)
{
    return find(element, overlays);
}

ImageRegion ElementImagesManager2::find(const std::string& element, const Places& places)
{
    const auto place = places.find(element);
    if (place == places.end())
        return {};
    return {getImage(place->second.atlas, images), place->second.rect};
}

ImageRegion ElementImagesManager2::getRectByIndex(int style) const
{
    const auto region = styles.find(style);
    return region == styles.end() ? ImageRegion{} : region->second;
}

uint32_t ElementImagesManager2::getStyleColor(int style) const
{
    // GhostFrame isn't among the styles that show a name, so it must be asked for first, here and
    // in getElementLabel.
    if (style == GhostFrame)
        return 0xffda6228;
    return showsName(style) ? 0xff241302 : 0xff000000;
}

std::string ElementImagesManager2::getElementLabel(const std::string& element, int style) const
{
    if (style == GhostFrame)
        return localizedText("LOCKED");
    return showsName(style) ? localizedText(element) : "";
}

int ElementImagesManager2::getElementStyle(const Game::ElementInfo& element) const
{
    // The first match wins: a locked final element looks locked, and a final one without a pair
    // gets the final frame. With the final marking off, the latter falls through to the frame for
    // no pair.
    if (element.unlockTime > 0)
        return GhostFrame;
    if (element.isFinal && isFinalMarkingActive())
        return FinalFrame;
    if (!element.hasPair && isNonPairedMarkingActive())
        return NoPairFrame;
    return SolidFrame;
}

ScalingImage* ElementImagesManager2::getImage(const std::string& name, ImageMap& images)
{
    if (name.empty())
        return nullptr;
    auto image = images.find(name);
    // The entry stays whatever holdImage gave, so no name is asked for twice.
    if (image == images.end())
        image = images.emplace(name, holdImage(name)).first;
    return image->second.get();
}
