#include "screens/credits/CreditsStep.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "game/ElementImagesManager2.h"
#include "game/widgets/ElementImage.h"
#include "media/sound/SoundManager.h"
#include "playfield/reaction/ElementsReactionEffector.h"
#include "ui/WidgetXml.h"
#include "ui/widgets/Label.h"

namespace Credits
{
bool Base::touchDown(const ofPoint& point)
{
    return getBounds().inside(point);
}

bool Base::touchUp(const ofPoint&)
{
    finished = true;
    return true;
}

Reaction::Reaction(ElementImagesManager2* images, const std::string& first, const std::string& second)
    : Base("Reaction"), images(images), firstElement(first), secondElement(second)
{
}

Reaction::~Reaction() = default;

void Reaction::loadResources(bool asynchronous)
{
    if (!asynchronous)
        return;
    images->preload(firstElement);
    images->preload(secondElement);
}

void Reaction::willAppear()
{
    Base::willAppear();
    Widget* const stage = getParent();
    Widget* const frame = stage ? stage->findChild("field") : nullptr;
    const ofRectangle field = frame ? frame->getRect() : getBounds();

    playSoundIfEnabled("credits_screen_whoosh");
    animation.clear();
    first = addIcon(firstElement, field.x - images->getIconWidth(), field);
    second = addIcon(secondElement, field.x + field.width, field);
    animation.addEffector(std::make_unique<ElementsReactionEffector>(1000, field, first.get(), second.get()));

    for (const char* name : {"title", "name", "flash"})
        if (Widget* child = stage ? stage->findChild(name) : nullptr)
            child->setVisible(false);
    if (frame)
        frame->setVisible(true);
    finished = false;
}

std::unique_ptr<ElementImage> Reaction::addIcon(const std::string& element, float x, const ofRectangle& field)
{
    auto icon = std::make_unique<ElementImage>(element);
    const float height = images->getIconHeight();
    icon->setRect({x, field.y + field.height / 2 - height, images->getIconWidth(), height});
    addChild(icon.get());
    icon->willAppear();
    return icon;
}

void Reaction::didDisappear()
{
    Base::didDisappear();
    animation.clear();
    first.reset();
    second.reset();
}

void Reaction::update(double elapsedMs)
{
    Base::update(elapsedMs);
    animation.update(elapsedMs);
    finished = finished || animation.isFinished();
}

Stage::Stage(const std::string& layoutFile, const std::vector<std::string>& names) : Base("credits_stage"), names(names)
{
    setXmlFile(layoutFile);
}

void Stage::willAppear()
{
    Base::willAppear();
    if (!getParent())
        return;

    elapsed = 0;
    finished = false;
    getParent()->setChildVisible("field", false);
    for (int number = 1; const std::string& name : names)
        setChildText(*this, "name" + ofToString(number++), true, name);
}

void Stage::update(double elapsedMs)
{
    static constexpr double duration = 5000;
    Base::update(elapsedMs);
    elapsed += elapsedMs;
    finished = finished || elapsed > duration;
}
}

std::vector<std::unique_ptr<Credits::Base>> readCredits(const std::string& path, ElementImagesManager2* images)
{
    std::vector<std::unique_ptr<Credits::Base>> steps;
    TiXmlDocument document;
    if (!images || !loadXmlDocument(document, path))
        return steps;

    const TiXmlElement* const root = document.FirstChildElement("Credits");
    for (auto* credit : getXmlChildren(root, "Credit"))
    {
        if (!evaluateCondition(getXmlAttribute(credit, "create_if"), nullptr))
            continue;
        const std::string layoutFile = getXmlAttribute(credit, "xml");
        const std::string first = getXmlAttribute(credit, "e1");
        const std::string second = getXmlAttribute(credit, "e2");
        std::vector<std::string> names;
        for (auto* name : getXmlChildren(credit, "Name"))
            names.push_back(getXmlAttribute(name, "value"));
        if (layoutFile.empty() || getXmlAttribute(credit, "title").empty() || first.empty() || second.empty() ||
            names.empty())
            continue;
        steps.push_back(std::make_unique<Credits::Reaction>(images, first, second));
        steps.push_back(std::make_unique<Credits::Stage>(layoutFile, names));
    }
    return steps;
}
