/*
 * Makes the layers from the game's XML, in the order of their elements, and links them by name to
 * the game's objects and items.
 */
#include "hog/scene/HOGScenery.h"

#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "hog/model/HOGGame.h"
#include "hog/scene/HOGLayer.h"

#include <algorithm>
#include <utility>

HOGScenery::HOGScenery(std::shared_ptr<HOGGame> shown) : game(std::move(shown))
{
    // Layers get 100, 110, 120 and so on; an element whose class cannot be created is skipped and
    // uses up no number.
    int zOrder = 100;
    for (auto* element : getXmlChildren(&game->visual, "Layer"))
    {
        std::unique_ptr<HOGLayer> layer = createObject<HOGLayer>(getXmlAttribute(element, "class", "image_layer"));
        if (!layer)
            continue;
        layer->loadLayer(element, joinPath("/", game->visualFile));
        layer->set("zOrder", intToString(zOrder));
        layers.push_back(std::move(layer));
        zOrder += 10;
    }

    // Items come second, so an item wins over an object of the same name.
    for (const HOGGame::Objects* things : {&game->objects, &game->items})
        for (const auto& [name, object] : *things)
            if (HOGLayer* const layer = findLayer(name))
                layer->link(object.get());
}

// Defined here, where HOGLayer is a complete type and can be deleted.
HOGScenery::~HOGScenery() = default;

HOGLayer* HOGScenery::findLayer(const std::string& name) const
{
    const auto layer = std::ranges::find(layers, name, [](const auto& entry) { return entry->getName(); });
    return name.empty() || layer == layers.end() ? nullptr : layer->get();
}
