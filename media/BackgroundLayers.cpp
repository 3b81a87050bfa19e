/*
 * Sorts the layers of a background document by the atlas they are cut from and collects their
 * colours by layer name. Both maps are added to and not cleared first, and a document with another
 * root leaves them untouched.
 */
#include "media/BackgroundLayers.h"

#include "core/Xml.h"

bool readBackgroundLayers(const TiXmlDocument& document, std::map<std::string, uint32_t>& colors,
                          std::map<std::string, std::vector<BackgroundLayer>>& layers)
{
    const TiXmlElement* root = document.RootElement();
    if (!root || root->ValueStr() != "Background")
        return false;

    const TiXmlElement* size = root->FirstChildElement("Size");
    const float width = getXmlAttributeFloat(size, "width");
    const float height = getXmlAttributeFloat(size, "height");
    for (auto* layer : getXmlChildren(root, "Layer"))
    {
        const std::string name = getXmlAttribute(layer, "name");
        const ofRectangle rect = {getXmlAttributeFloat(layer, "x") * width, getXmlAttributeFloat(layer, "y") * height,
                                  width, height};
        layers[getXmlAttribute(layer, "path")].push_back({name, rect, getXmlAttribute(layer, "addition")});

        const std::string color = getXmlAttribute(layer, "bgcolor");
        // A text with other than hex digits gives no colour, but its layer is kept: "ffc2402c"
        // passes, "blue" fails at its "l".
        if (!color.empty() && color.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos)
            colors[name] = getXmlAttributeHex(layer, "bgcolor");
    }
    return true;
}
