#include "screens/encyclopedia/LayoutHint1.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/widgets/ElementImage.h"
#include "ui/Screens.h"
#include "ui/text/Localization.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <cmath>

std::string LayoutHint1::takeElement()
{
    if (const std::string posted = getMessageQueue()->getMessage("HINT_ELEMENT"); !posted.empty())
        set("lastElementName", posted);
    return getPropertyOr(this, "lastElementName", "");
}

void LayoutHint1::willAppear()
{
    Layout::willAppear();
    time = 0;
    const std::string name = takeElement();

    auto* const place = findChildOf<JImage>("result");
    if (place && element)
        place->removeChild(element.get());
    if (place && !name.empty())
        element = place->adopt(std::make_unique<ElementImage>(name), 0);

    if (auto* const label = findChildOf<Label>("whatif"))
    {
        if (sentence.empty())
            sentence = localizedText(label->getText());
        label->setText(false, formatString(sentence, stripBarMarks(localizedText(name))));
    }
}

void LayoutHint1::didDisappear()
{
    if (element)
        element->getParent()->removeChild(element.get());
    Layout::didDisappear();
}

void LayoutHint1::update(double elapsedMs)
{
    Layout::update(elapsedMs);

    const float degreesPerSecond = 43.2f;
    if (auto* const glow = findChildOf<JImage>("glow"))
        glow->transform.setRotation(
            normalizeAngle(glow->transform.getRotation() + degreesPerSecond * elapsedMs / 1000));
    double phase = 0;
    for (const char* name : {"e1", "e2"})
    {
        if (Widget* const pulsing = findChild(name, true))
            pulsing->setScale(0.95 + 0.25 * std::sin(time * pi / 600 + phase));
        phase += pi / 2;
    }
    time += elapsedMs;
}

bool LayoutHint1::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name == "back")
        changeLayout("back");
    return !name.empty();
}
