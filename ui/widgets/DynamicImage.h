#pragma once

#include "ui/widgets/JImage.h"

// "DynamicImage": a picture that the current game may replace by naming another in one of its properties.
class DynamicImage : public JImage
{
public:
    using JImage::JImage;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;

protected:
    std::string propertyName;
    std::string defaultImagePath;
};
