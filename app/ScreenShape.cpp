#include "app/ScreenShape.h"

#include "core/Log.h"
#include "core/Xml.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace
{
double ratio(WindowSize size)
{
    return static_cast<double>(size.width) / size.height;
}

double distance(WindowSize a, WindowSize b)
{
    return std::abs(ratio(a) - ratio(b));
}

ScreenShape readShape(const TiXmlElement* element)
{
    ScreenShape shape;
    shape.name = getXmlAttribute(element, "name");
    shape.design = {getXmlAttributeInt(element, "width"), getXmlAttributeInt(element, "height")};
    shape.resolutions.clear();
    for (auto* folder : getXmlChildren(element, "Resolution"))
        shape.resolutions.push_back({getXmlAttribute(folder, "folder"), getXmlAttributeFloat(folder, "scale", 1)});
    return shape;
}
}

WindowSize chooseWindowSize(WindowSize screen, WindowSize free)
{
    const WindowSize wide = {1366, 768}, narrow = {1024, 768};
    const WindowSize window = distance(screen, wide) < distance(screen, narrow) ? wide : narrow;
    if (window.width <= free.width && window.height <= free.height)
        return window;
    const double width = std::min(0.9 * free.width, free.height * ratio(window));
    return {static_cast<int>(width), static_cast<int>(width / ratio(window))};
}

ScreenShape loadScreenShape(const std::string& path, WindowSize window)
{
    ScreenShape nearest;
    double nearestDistance = std::numeric_limits<double>::max();
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return nearest;

    for (auto* element : getXmlChildren(document.RootElement(), "Aspect"))
    {
        const ScreenShape shape = readShape(element);
        if (shape.name.empty() || shape.design.width <= 0 || shape.design.height <= 0 || shape.resolutions.empty())
            ofLog(OF_WARNING, "%s:%d: <Aspect> needs a name, a width, a height and a <Resolution>", path,
                  element->Row());
        else if (distance(shape.design, window) < nearestDistance)
        {
            nearestDistance = distance(shape.design, window);
            nearest = shape;
        }
    }
    return nearest;
}
