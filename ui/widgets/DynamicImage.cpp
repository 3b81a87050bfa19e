#include "ui/widgets/DynamicImage.h"

#include "core/Xml.h"

std::function<std::string(const std::string&, const std::string&)> DynamicImage::currentGameProperty;

void DynamicImage::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JImage::loadFromXml(basePath, element);
    propertyName = getXmlAttribute(element, "property", propertyName);
    defaultImagePath = imagePath;
}

void DynamicImage::loadResources(bool asynchronous)
{
    imagePath = defaultImagePath;
    if (!propertyName.empty() && currentGameProperty)
        imagePath = currentGameProperty(propertyName, defaultImagePath);
    JImage::loadResources(asynchronous);
}
