/*
 * Asks for a secret of four elements and switches children's mode on or off when it is right. Each
 * click fills a slot and adds a digit to a number; the fourth has the number judged, which stores
 * the result and schedules the next step. After a short delay, update takes that step: it empties
 * the slots for the next question or leaves the screen.
 */
#include "screens/settings/LayoutPinCode.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Strings.h"
#include "game/ElementImagesManager2.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementSlot.h"
#include "media/sound/SoundManager.h"
#include "screens/settings/PinCode.h"
#include "ui/Screens.h"

static constexpr int places = 4;
static const std::string keyPrefix = "element_";

// By their digits. Secrets that are in use depend on the order.
static const char* const elements[] = {"Human", "Air",  "Earth", "Fire", "Life",
                                       "Metal", "Tree", "Water", "Fish", "Book"};

void LayoutPinCode::loadResources(bool asynchronous)
{
    Layout::loadResources(asynchronous);
    if (asynchronous)
        for (const char* element : elements)
            getElementImages()->preload(element);
}

void LayoutPinCode::willAppear()
{
    Layout::willAppear();
    setButtonDelegate(this, false);
    dressKeys();
    msToNextStep = 0;
    // Has to come before begin: a Confirm left from the last visit would look like a failed
    // repetition and show "differed".
    step = Choose;    // whoever left half-way begins anew
    begin(config().getBool("options_kids_safe") ? Verify : Choose);
}

void LayoutPinCode::dressKeys()
{
    int digit = 0;
    for (const char* element : elements)
    {
        auto* key = findChildOf<JButton>(keyPrefix + std::to_string(digit++));
        // Keys keep their image when the screen appears again; "elementName" marks those that have
        // one, so that no second is added. The digit counts on even if a key is missing.
        if (!key || key->has("elementName"))
            continue;
        key->set("elementName", element);
        key->setSize(key->adopt(std::make_unique<ElementImage>(element), 0)->getRect());
        key->delegate = this;
    }
}

void LayoutPinCode::begin(Step newStep)
{
    // Without a word, nobody would know why the first question is back.
    const bool differed = step == Confirm && newStep == Choose;
    setChildVisible("what_for", !differed);
    setChildVisible("differed", differed);

    step = newStep;
    for (int title : {Verify, Choose, Confirm})
        setChildVisible("title_" + std::to_string(title), title == step);
    for (int i = 0; i < places; ++i)
        if (auto* const slot = findChildOf<ElementSlot>("place" + std::to_string(i)))
            slot->setElement(nullptr);
    place = places - 1;
    entered = 0;
}

void LayoutPinCode::buttonClicked(JButton* button)
{
    // After the fourth element place is -1 and no such slot is found, so more clicks are ignored
    // until begin starts anew.
    auto* const slot = findChildOf<ElementSlot>("place" + std::to_string(place));
    if (!slot || !button->getName().starts_with(keyPrefix))
        return;
    slot->setElement(std::make_unique<ElementWidget>(button->get("elementName")));
    // The keys 0, 1, 2, 3 give 123. The lost zero does no harm, since four digits are entered each
    // time and no two secrets share a number.
    entered = entered * 10 + stringToInt(button->getName().substr(keyPrefix.size()));
    if (--place < 0)
        judge();
}

void LayoutPinCode::judge()
{
    if (step == Choose)
    {
        chosen = entered;
        return goOnWith(Confirm);
    }
    if (step == Confirm ? entered == chosen : isPin(entered, config().getString("options_pin_code")))
        return switchChildrenMode(step == Confirm);

    if (step == Confirm)
        Application::instance()->runCodeAction(chosen, entered);
    else
        showMessageBox(nullptr, 0, "PINCODE_WRONG_CODE", "DISMISS");
    playSoundIfEnabled("no");
    // Going from Confirm to Choose is what makes begin show "differed".
    goOnWith(step == Confirm ? Choose : Verify);
}

void LayoutPinCode::switchChildrenMode(bool on)
{
    // Stored before applyKidsSafeOption, which isn't given the new value.
    config().setBool("options_kids_safe", on);
    config().setString("options_pin_code", hashPin(entered));    // also in place of an older version's plain number
    goOnWith(Leave);

    // This event carries an int and "kids_mode_change" a bool; listeners have to read the matching
    // type.
    int state = on;
    sendEvent("event_kids_safe_toggle", this, &state);
    if (on)
        playSoundIfEnabled("children_mode_on");
    gameFlow()->applyKidsSafeOption();
    sendEvent("kids_mode_change", this, &on);
}

void LayoutPinCode::goOnWith(Step newStep)
{
    nextStep = newStep;
    msToNextStep = 100;
}

void LayoutPinCode::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    // Counts down within the condition: from 100 with frames of 60 ms it goes to 40, then to -20,
    // and the step is taken. Being no longer above 0, it isn't taken twice.
    if (msToNextStep <= 0 || (msToNextStep -= elapsedMs) > 0)
        return;
    if (nextStep == Leave)
        changeLayout("back", "crossfade");
    else
        begin(nextStep);
}
