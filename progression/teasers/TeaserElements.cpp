/*
 * Builds and moves pictures of elements that the XML names: a single one, a row that bobs and can
 * lose its first image, and images that travel along splines. The images are children owned by
 * their widget; the raw pointers kept beside them serve only to move them. Loading has to come
 * first, as it creates the images and places them by the icon size. After that each update
 * advances a millisecond clock and works out places from it, while the command "drop" hands an
 * image over from the row to the falling motion.
 */
#include "progression/teasers/TeaserElements.h"

#include "core/Random.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "game/ElementImagesManager2.h"
#include "ui/animation/SplinePath.h"

#include <cmath>
#include <utility>

// The returned pointers are borrowed: the parent owns the images, so a pointer must be dropped
// when its image is removed.
static std::vector<ElementImage*> addElements(Widget& parent, const TiXmlElement* element)
{
    std::vector<ElementImage*> images;
    for (const std::string& name : splitString(getXmlAttribute(element, "elements"), ",", true))
        images.push_back(parent.adopt(std::make_unique<ElementImage>(name), 0));
    return images;
}

// Both sides are zero while there is no images manager, and widgets loaded then get images without
// extent.
static ofPoint getElementSize()    // in whole units
{
    const ElementImagesManager2* const images = getElementImages();
    return images ? ofPoint(std::trunc(images->getIconWidth()), std::trunc(images->getIconHeight())) : ofPoint();
}

void TeaserElementImage::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    ElementImage::loadFromXml(basePath, element);
    // A missing or empty attribute leaves the name that the base class has read.
    if (const std::string name = getXmlAttribute(element, "element"); !name.empty())
        setElementName(name);
}

// Floating

void FloatingElements::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    CommandWidget::loadFromXml(basePath, element);
    size = getElementSize().x;
    row = addElements(*this, element);
    // Needs `size` and the whole row, since both decide where it starts. Three images of 120 in a
    // width of 600 start at (600 - 360) / 2 = 120 and stand at 120, 240 and 360.
    for (float x = getRowStart(); ElementImage * image : row)
    {
        image->setRect({x, 0, size, size});
        x += size;
    }
    dropTime = getXmlAttributeFloat(element, "drop_time", 0.5f) * 1000;
    amplitude = getXmlAttributeFloat(element, "amp", amplitude);
    speed = getXmlAttributeFloat(element, "speed", speed);
}

// Of a row in the middle
float FloatingElements::getRowStart() const
{
    return std::trunc((getRect().width - static_cast<float>(row.size()) * size) / 2);
}

void FloatingElements::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    elapsed += elapsedMs;
    updateRow(elapsedMs);
    updateDrop();
}

void FloatingElements::updateRow(double elapsedMs)
{
    if (row.empty())
        return;
    // After a drop the shorter row should start further right, but its front stands a whole image
    // further still. With two of 120 left in 600 the start is 180 and the front is at 240, so they
    // move left by one image size a second and arrive after half a second.
    const bool closesUp = getRowStart() < row.front()->getPosition().x;
    const float step = closesUp ? size * static_cast<float>(elapsedMs / 1000) : 0;
    // At speed 2 a quarter of a second gives pi / 2, the top of the sine. Each image is a quarter
    // swing ahead of the one before it.
    const float swing = pi * speed * static_cast<float>(elapsed / 1000);
    for (size_t i = 0; i < row.size(); ++i)
        row[i]->setPositionXY(row[i]->getPosition().x - step,
                              amplitude * std::sin(swing + static_cast<float>(i) * pi / 2));
}

void FloatingElements::updateDrop()
{
    if (!dropping)
        return;
    // A drop time of zero counts as finished at once and avoids the division.
    const float part = dropTime > 0 ? static_cast<float>((elapsed - dropStart) / dropTime) : 1;
    const float y = dropFrom + (getRect().height - dropFrom) * part;
    dropping->setPositionXY(dropping->getPosition().x, y);
    dropping->setAlpha(1 - part);
    // The exchange empties `dropping` before the image goes, so no later update touches a removed
    // child.
    if (part >= 1 || y > getRect().height - 1)
        removeChild(std::exchange(dropping, nullptr));
}

bool FloatingElements::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name != "drop")
        return false;
    removeChild(std::exchange(dropping, nullptr));    // it has had its time
    if (row.empty())
        return false;
    // The image leaves the row but remains a child: updateRow lets go of it and updateDrop takes
    // over from its present height.
    dropping = row.front();
    row.erase(row.begin());
    dropStart = elapsed;
    dropFrom = dropping->getPosition().y;
    return true;
}

// Flying

void FlyingElements::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    const ScreenMetrics& screen = ScreenMetrics::instance();
    const auto screenWidth = static_cast<float>(screen.designWidth), height = static_cast<float>(screen.designHeight);
    const float size = getElementSize().x;
    const int bends = 5, spread = 100;

    flights.clear();
    for (ElementImage* image : addElements(*this, element))
    {
        Flight flight = {image, {}};
        // The number of flights so far is the index of this one, so each starts a screen width
        // behind the one before. With images of 120 the first starts at -240. All paths are
        // equally long, which keeps that distance during the flight.
        const float start = -static_cast<float>(flights.size()) * screenWidth - 2 * size;
        for (int i = 0; i < bends; ++i)
            flight.path.emplace_back(start + static_cast<float>(i) * (screenWidth + std::trunc(size / 2)),
                                     static_cast<float>(randomIndex(spread)) + height / 4);
        image->setRect({flight.path[0].x, flight.path[0].y, size, size});
        flights.push_back(std::move(flight));
    }
    time = getXmlAttributeFloat(element, "time", 5) * 1000;
}

void FlyingElements::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    // The clock stands still while hidden, so the flight begins when the widget is first seen.
    if (!isVisible())
        return;
    elapsed += elapsedMs;
    // Once the time is over the images rest at the ends of their paths.
    const float part = elapsed < time ? static_cast<float>(elapsed / time) : 1;
    for (const auto& [image, path] : flights)
        image->setPosition(sampleSpline(path, part));
}
