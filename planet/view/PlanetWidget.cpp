/*
 * Builds a planet as a tree of pictures from two XML files and keeps the pictures of its elements
 * in step with the planet model. loadFromXml builds once, under a child called "root"; each layer
 * becomes a picture there, and those that match a model element also go into the pictures map as
 * plain pointers. On appearing, the clouds are set up, the element pictures shown or hidden, and
 * the widget sized to the scaled root.
 */
#include "planet/view/PlanetWidget.h"

#include "core/Device.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "planet/model/PlanetLogic.h"
#include "planet/view/PlanetImage.h"
#include "planet/view/PlanetScaler.h"

#include <cmath>

namespace
{
// Its picture lies beside the others, whatever folder the path names.
std::string planetImagePath(const std::string& path)
{
    // Keeps only the last part: "planet/fire" becomes "/planet/images/fire.png", and a name
    // without "/" is taken whole.
    const std::size_t slash = path.rfind('/');
    return "/planet/images/" + path.substr(slash == std::string::npos ? 0 : slash + 1) + ".png";
}

bool loadPlanetFile(TiXmlDocument& document, const std::string& name)
{
    std::string text;
    const std::string path = getImagePath("planet/" + name, 0);
    return Device::instance()->readFile(path, text) && parseXmlDocument(document, text, path);
}

bool isSetUp(const Widget& widget, const std::string& property)
{
    return ofToInt(getPropertyOr(&widget, property, "0")) != 0;
}
}

void PlanetWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    if (!findChild("root", true))
        build();
}

void PlanetWidget::build()
{
    TiXmlDocument meta, planet;
    float scale = 1;
    if (loadPlanetFile(meta, "planet_meta.xml"))
        scale = getXmlAttributeFloat(meta.RootElement(), "scale", 1);
    // Without planet.xml no root is adopted, so a later loadFromXml tries again; a missing
    // planet_meta.xml only leaves the scale at 1.
    if (!loadPlanetFile(planet, "planet.xml"))
        return;

    Widget& root = *adopt(std::make_unique<Widget>("root"), 0);
    root.setScale(scale);
    for (auto* layer : getXmlChildren(&planet, "Layer"))
        addPicture(root, layer);
}

void PlanetWidget::addPicture(Widget& root, const TiXmlElement* layer)
{
    const std::string name = getXmlAttribute(layer, "name");
    auto made = std::make_unique<PlanetImage>(name);
    made->imagePath = planetImagePath(getXmlAttribute(layer, "path"));
    made->priority = getXmlAttributeInt(layer, "prior");

    const float contentScale = ScreenMetrics::instance().contentScale;
    const float x = getXmlAttributeFloat(layer, "x") / contentScale,
                y = getXmlAttributeFloat(layer, "y") / contentScale;
    const float width = getXmlAttributeInt(layer, "width"), height = getXmlAttributeInt(layer, "height");
    if (width != 0 && height != 0)
        made->setRect({x, y, width, height});
    else
        made->setPositionXY(x, y);
    // showElements puts this colour back, so it has to be stored before anything tints the
    // picture.
    storeColor(*made);

    PlanetImage* const picture = root.adopt(std::move(made), 0);
    const PlanetElement* const element = getPlanet()->findElement(name);
    if (!element)
        return picture->loadResources(true);    // always there: loads while the rest is built
    pictures[element->name] = picture;
    picture->setVisible(element->isShown());
}

// The pictures follow, and load when they are to be seen.
void PlanetWidget::loadResources(bool asynchronous)
{
    Widget::loadResources(asynchronous);
    showElements();
}

PlanetImage* PlanetWidget::findPicture(const std::string& element) const
{
    const auto picture = pictures.find(element);
    return picture == pictures.end() ? nullptr : picture->second;
}

void PlanetWidget::showElements()
{
    for (const auto& [name, picture] : pictures)
    {
        const PlanetElement* const element = getPlanet()->findElement(name);
        picture->setColor(getStoredColor(*picture));
        picture->setVisible(element && element->isShown());
    }
}

void PlanetWidget::computeElementPositions() const
{
    const float closeUp = PlanetScaler::scaleForLevel(1);
    const ofPoint centre = getBounds().getCenter(), up = vectorFromAngle(270);
    // Going through global space and back drops the planet's own present turn and zoom from the
    // result.
    const Affine2D toPlanet = getGlobalTransform().invert();
    // For bounds that start at 0, 0 this is half the way to a corner, at close-up scale: 600 by
    // 800 gives 500 * 1.75 * 0.5 = 437.5. Elements beyond it get distance 0.
    const float farthest = std::hypot(centre.x, centre.y) * closeUp * 0.5f;
    for (const auto& [name, picture] : pictures)
    {
        PlanetElement* const element = getPlanet()->findElement(name);
        if (!element)
            continue;
        const ofPoint middle = picture->getGlobalTransform().transformPoint(picture->getBounds().getCenter());
        const ofPoint away = (toPlanet.transformPoint(middle) - centre) * closeUp;
        const float length = std::hypot(away.x, away.y);
        element->angle = normalizeAngle(angleBetweenVectors(away, up));
        element->distance = length <= farthest ? length : 0;
    }
}

void PlanetWidget::willAppear()
{
    Widget::willAppear();
    // The clouds take their pivot from the bounds before fitToPictures changes them.
    setUpClouds();
    showElements();
    fitToPictures();
}

// It takes the size of the scaled pictures, and turns and zooms about their middle.
void PlanetWidget::fitToPictures()
{
    Widget* const root = findChild("root", true);
    // Runs once, as a further run would multiply the size by the scale again: 1000 at 0.8 is 800,
    // then 640.
    if (!root || isSetUp(*this, "init"))
        return;
    set("init", "1");

    const float scale = root->transform.getScale().x;
    const ofRectangle size = {0, 0, getBounds().width * scale, getBounds().height * scale};
    transform.setPivot(size.getCenter());
    setSize(size);
    root->setPosition(size.getCenter() - root->getBounds().getCenter());
}

void PlanetWidget::setUpClouds()
{
    if (isSetUp(*this, "init_cloud"))
        return;
    set("init_cloud", "1");

    const ofPoint centre = getBounds().getCenter();
    // Numbering starts at 01 and ends at the first gap: without cloud_02, cloud_03 is not set up.
    for (int number = 1; auto* cloud = findChildOf<JImage>(formatString("cloud_%02d", number)); ++number)
    {
        // The pivot is relative to the cloud's position: centre 500, 500 and position 120, 80 give
        // 380, 420, so the cloud turns about the planet's middle.
        cloud->transform.setPivot(centre - cloud->getPosition());
        cloud->transform.setRotation(randomFloat(0, 360));
        cloud->setXmlFile("/planet/cloud_ani.xml");
        cloud->willAppear();
    }
}
