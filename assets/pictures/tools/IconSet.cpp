#include "IconSet.h"

#include "DrawnPictures.h"

#include <filesystem>
#include <stdexcept>

IconSet::IconSet(const std::string& name, int width, int height, int zoom, const std::string& xmlFolder,
                 const std::string& pictureFolder)
    : descriptionFile(xmlFolder + "/" + name + ".xml"),
      pictureFolder(pictureFolder),
      width(width),
      height(height),
      zoom(zoom)
{
    std::filesystem::create_directories(pictureFolder + "/icons");
    TiXmlElement sizeOfAll("Size");
    sizeOfAll.SetAttribute("width", width);
    sizeOfAll.SetAttribute("height", height);
    background.InsertEndChild(sizeOfAll);
}

void IconSet::add(const std::string& name, const Picture& picture, const std::string& color)
{
    const std::string path = "icons/" + name + ".png";
    saveDrawnPicture(picture, pictureFolder + "/" + path);
    TiXmlElement& layer = addLayer(name, path);
    if (!color.empty())
        layer.SetAttribute("bgcolor", color);
    if (!overlay.empty())
        addLayer(name, overlay).SetAttribute("addition", 1);
}

TiXmlElement& IconSet::addLayer(const std::string& name, const std::string& path)
{
    TiXmlElement layer("Layer");
    layer.SetAttribute("name", name);
    layer.SetAttribute("x", 0);
    layer.SetAttribute("y", 0);
    layer.SetAttribute("path", path);
    return *background.InsertEndChild(layer)->ToElement();
}

void IconSet::saveDescription() const
{
    TiXmlDocument document;
    document.InsertEndChild(background);
    if (!document.SaveFile(descriptionFile))
        throw std::runtime_error(descriptionFile + ": cannot be written");
}
