/*
 * Lets a property of the current game choose the picture each time resources are loaded.
 */
#include "ui/widgets/DynamicImage.h"

#include "core/Xml.h"
#include "ui/widgets/PlayedGame.h"

void DynamicImage::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JImage::loadFromXml(basePath, element);
    propertyName = getXmlAttribute(element, "property", propertyName);
    // Kept apart because loadResources overwrites imagePath, and a later game without the property
    // needs the layout's picture.
    defaultImagePath = imagePath;
}

void DynamicImage::loadResources(bool asynchronous)
{
    const PlayedGame* const game = Published<PlayedGame>::get();
    imagePath = game && !propertyName.empty() ? game->getProperty(propertyName, defaultImagePath) : defaultImagePath;
    JImage::loadResources(asynchronous);
}
