#pragma once

#include "ui/widgets/JImage.h"

#include <functional>

// "DynamicImage": a picture that the current game may replace by naming another in one of its properties.
class DynamicImage : public JImage
{
public:
    using JImage::JImage;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;

    // Set by the game: its property of that name, else the fallback.
    static std::function<std::string(const std::string& property, const std::string& fallback)> currentGameProperty;

protected:
    std::string propertyName;
    std::string defaultImagePath;
};
