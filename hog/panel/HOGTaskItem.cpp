/*
 * Builds the widget for one thing on the board, as a word, an outline or a recipe, and animates
 * how it fades and leaves. Effects are queued in one chain that update drives, so what disable and
 * hide add plays in order, and the event at the end comes after the movement. Each kind fills its
 * template in willAppear, after the base call. Colours are read from the parent, so an item has to
 * be in its board before it is coloured.
 */
#include "hog/panel/HOGTaskItem.h"

#include "core/EventDispatcher.h"
#include "core/Strings.h"
#include "game/widgets/ElementImage.h"
#include "hog/model/HOGObject.h"
#include "ui/Color.h"
#include "ui/animation/Actions.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <utility>

namespace
{
constexpr double stepMs = 500;
constexpr uint32_t faded = 0x4CFFFFFF;

// Only the picture of an element: names would be too small to read here.
class RecipeElement : public ElementImage
{
public:
    explicit RecipeElement(const std::string& element) : ElementImage(element) { setFrameKind(TransparencyFrame); }
    void drawName() override {}
};
}

HOGTaskItem::HOGTaskItem(HOGItemObject& object, const std::string& layoutFile) : object(object)
{
    setXmlFile(layoutFile);
}

uint32_t HOGTaskItem::getBoardColor(const std::string& property) const
{
    // A board may leave the property out, and then the colour is faded.
    return parseHexColor(getPropertyOr(getParent(), property, ""), faded);
}

void HOGTaskItem::sendAfterwards(const std::string& event)
{
    effects.addEffector(std::make_unique<ActionSendEvent>(event, std::make_unique<EventItemData>(this)));
}

// Sets the final look at once, without a fade or an event, for a thing that was found before it
// was listed. As the flag is set too, a later disable adds nothing.
void HOGTaskItem::showDisabled()
{
    disabled = true;
    setColor(getBoardColor("color_disable_item"));
}

void HOGTaskItem::disable()
{
    // Sets the flag and reads its old value in one step, so that a second call queues no second
    // fade or event.
    if (std::exchange(disabled, true))
        return;
    effects.addEffector(std::make_unique<ActionColor>(this, getColor(), getBoardColor("color_disable_item"), stepMs));
    sendAfterwards("e_item_disabled");
}

void HOGTaskItem::hide()
{
    // The scale on x stands for both axes. An item at 0.5 grows to 0.55 and then shrinks to 0,
    // each in 500 ms.
    const ofPoint usual = ofPoint{1, 1, 0} * transform.getScale().x;
    effects.addEffector(std::make_unique<ActionScale>(this, usual, usual * 1.1f, stepMs));
    // Shrinking and fading share a group so that they run together. Added to the chain one by one,
    // they would follow each other.
    auto leave = std::make_unique<EffectorGroup>();
    leave->addEffector(std::make_unique<ActionScale>(this, usual * 1.1f, ofPoint{}, stepMs));
    leave->addEffector(std::make_unique<ActionColor>(this, getColor(), getBoardColor("color_hide_item"), stepMs));
    effects.addEffector(std::move(leave));
    sendAfterwards("e_item_hide");
}

void HOGTaskItem::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    effects.update(elapsedMs);
}

// Words

HOGWordItem::HOGWordItem(HOGItemObject& object) : HOGTaskItem(object, "hog/template_word_item.xml") {}

void HOGWordItem::willAppear()
{
    HOGTaskItem::willAppear();
    setChildText(*this, "txt", true, object.worldText.empty() ? object.name : object.worldText);
}

// Outlines

HOGSilhouetteItem::HOGSilhouetteItem(HOGItemObject& object) : HOGTaskItem(object, "hog/template_silhouette_item.xml") {}

void HOGSilhouetteItem::willAppear()
{
    HOGTaskItem::willAppear();
    auto* icon = findChildOf<JImage>("icon");
    if (!icon)
        return;
    icon->setImagePath(object.contoursFile);
    // The widget takes the size of its picture, by which the board then centres it in the cell.
    if (const ScalingImage* picture = icon->getImage())
        setRect({0, 0, picture->getWidth(), picture->getHeight()});
}

// Recipes

HOGReactionItem::HOGReactionItem(HOGItemObject& object) : HOGTaskItem(object, "hog/template_reaction_item.xml") {}

void HOGReactionItem::willAppear()
{
    HOGTaskItem::willAppear();
    // The slots are filled first, so that the pictures are in place when the item asks for its
    // turn to blink.
    buildSlots();
    sendEvent("e_blink_add", this);
}

// If the second of two entries is "?", slot_0 shows the first element, and slot_1 gets both the
// "?" picture and, hidden, the thing itself. They are told apart by name later, when revealResult
// swaps them. An entry for which the template has no slot is left out.
void HOGReactionItem::buildSlots()
{
    const auto add = [](Widget& slot, std::unique_ptr<Widget> picture)
    {
        picture->willAppear();
        picture->didAppear();
        return slot.adopt(std::move(picture));
    };
    for (size_t i = 0; i < object.reactions.size(); ++i)
    {
        Widget* place = findChild("slot_" + intToString(static_cast<int>(i)));
        if (!place)
            continue;
        if (object.reactions[i] != "?")
        {
            add(*place, std::make_unique<RecipeElement>(object.reactions[i]));
            continue;
        }
        auto unknown = std::make_unique<JImage>("?");
        unknown->imagePath = "/hog/not_opened_element.png";
        unknown->setXmlFile("/hog/template_reaction_item_ani.xml");
        add(*place, std::move(unknown));
        add(*place, std::make_unique<RecipeElement>(object.name))->setVisible(false);
    }
}

// May run again, as when hide follows disable: the same pictures stay visible, and the blinker
// passes over a widget that it does not list.
void HOGReactionItem::revealResult()
{
    setChildVisible("?", false);
    setChildVisible(object.name, true);
    sendEvent("e_blink_remove", this);
}

void HOGReactionItem::showDisabled()
{
    revealResult();
    HOGTaskItem::showDisabled();
}

void HOGReactionItem::disable()
{
    // The answer is uncovered before the fade begins, so the player sees the whole recipe while it
    // dims.
    revealResult();
    HOGTaskItem::disable();
}

void HOGReactionItem::hide()
{
    // Needed here as well, for an item that leaves without having been disabled.
    revealResult();
    HOGTaskItem::hide();
}
