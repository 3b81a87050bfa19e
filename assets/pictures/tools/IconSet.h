#pragma once

#include "Picture.h"

#include <string>
#include <tinyxml.h>

// Icons of one size, each a picture of its own, and the XML description by which the game finds them. The game puts
// those that it shows onto shared textures by itself.
class IconSet
{
public:
    // Their size is counted in design units, the pictures are drawn at `zoom` pixels a unit. The description goes to
    // one folder as "NAME.xml", the pictures to the folder "icons" in the other.
    IconSet(const std::string& name, int width, int height, int zoom, const std::string& xmlFolder,
            const std::string& pictureFolder);

    Picture newIcon() const { return Picture(width * zoom, height * zoom); }
    void add(const std::string& name, const Picture& picture, const std::string& color = "");
    void addOverlay(const std::string& path) { overlay = path; }    // a second picture that all icons share
    void saveDescription() const;

private:
    TiXmlElement& addLayer(const std::string& name, const std::string& path);

    std::string descriptionFile, pictureFolder, overlay;
    int width, height, zoom;
    TiXmlElement background{"Background"};
};
