#pragma once

#include "ui/Widget.h"

#include <map>
#include <string>

class PlanetImage;

// "PlanetWidget": the planet, put together from the pictures that [pictures]/planet/planet.xml lists from back to
// front: <Layer name="fire" path="planet/fire" x="900" y="420" width="80" height="80"/> A layer that is called like an
// element is its picture, and shows once the player has seen it appear. Clouds, called "cloud_01" and so on, drift
// around the planet.
class PlanetWidget : public Widget
{
public:
    explicit PlanetWidget(const std::string& name = "Planet") : Widget(name) {}

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void willAppear() override;

    PlanetImage* findPicture(const std::string& element) const;    // null when it has none
    void showElements();                                           // at rest, those that the player has seen appear
    void computeElementPositions() const;                          // for PlanetLogic

private:
    void build();
    void addPicture(Widget& root, const TiXmlElement* layer);
    void setUpClouds();
    void fitToPictures();

    std::map<std::string, PlanetImage*> pictures;    // of the elements, by their names; children
};
