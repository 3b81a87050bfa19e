/*
 * Reads the name and visibility of a layer and makes the separate picture that flies when the
 * linked object names one.
 */
#include "hog/scene/HOGLayer.h"

#include "core/Xml.h"
#include "hog/model/HOGObject.h"
#include "ui/widgets/JImage.h"

void HOGLayer::loadLayer(const TiXmlElement* element, const std::string&)
{
    setName(getXmlAttribute(element, "name"));
    // A missing attribute counts as 1, so a layer shows unless told otherwise.
    setVisible(getXmlAttributeInt(element, "visible", 1) != 0);
}

std::unique_ptr<JImage> HOGLayer::createFlyImage() const
{
    if (!linkedObject || linkedObject->flyFile.empty())
        return nullptr;
    auto image = std::make_unique<JImage>();
    image->setImagePath(linkedObject->flyFile);
    image->willAppear();
    image->didAppear();
    return image;
}
