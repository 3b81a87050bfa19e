#include "progression/artifacts/ArtifactsLayout.h"

#include "game/ElementImagesManager2.h"
#include "game/OpenedElementsManager.h"
#include "game/widgets/AlphabetWidget.h"
#include "game/widgets/ElementSlot.h"
#include "goods/CommodityManager.h"
#include "media/sound/SoundManager.h"
#include "online/social/SocialPosting.h"
#include "progression/artifacts/ArtifactMng.h"
#include "progression/artifacts/ArtifactPlaces.h"
#include "progression/artifacts/ArtifactSubmit.h"
#include "progression/hints/ArtHintItem.h"
#include "ui/Screens.h"
#include "ui/animation/AnimationController.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <cmath>

ArtifactsLayout::ArtifactsLayout()
{
    hints.push_back(std::make_unique<FiftyFiftyHintControl>(*this));
    hints.push_back(std::make_unique<GroupHintControl>(*this));
    hints.push_back(std::make_unique<ElementHintControl>(*this));
}

ArtifactsLayout::~ArtifactsLayout() = default;

void ArtifactsLayout::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Layout::loadFromXml(basePath, element);
    attempts = findChildOf<ArtifactSubmit>("right");
    alphabet = findChildOf<AlphabetWidget>("search");
    if (!alphabet)
        return;
    alphabet->externalDelegate = this;
    alphabet->elementSource = [this]
    {
        AlphabetWidget::Elements elements = getOpenedElements()->getVisible();
        std::erase_if(elements, [&](const auto& element) { return hiddenElements.contains(element.first); });
        return elements;
    };
}

// The pictures of all elements, while the player still looks at the riddles.
void ArtifactsLayout::loadResources(bool asynchronous)
{
    Layout::loadResources(asynchronous);
    if (asynchronous && alphabet)
        for (const auto& [name, element] : alphabet->getElements())
            getElementImages()->preload(name);
}

// Appearing

void ArtifactsLayout::willAppear()
{
    Layout::willAppear();
    takeArtifact();
    const size_t count = artifact ? artifact->elements.size() : 0;
    slots = takePlaces(findChild("slots", true), count);
    takePlaces(findChild("groups", true), count);
    updateButtons();
    hearWhileShown({"event_element_slot", "event_element_slot_dragged", "event_artifact_attempt_change",
                    "event_artifact_use_hint", "event_artifact_need_buy_hint"});
    sendEvent("EFF_ART_RIGHT_SHOW", this);
}

void ArtifactsLayout::didDisappear()
{
    endDrag();
    for (const auto& hint : hints)
        hint->deactivate();
    hiddenElements.clear();
    Layout::didDisappear();
}

void ArtifactsLayout::takeArtifact()
{
    const std::string id = getMessageQueue()->getMessage("artifactID");
    if (!id.empty())
        set("artifactID", id);
    artifact = getArtifacts()->getArtifact(getPropertyOr(this, "artifactID", ""));
    if (!artifact)
        return;
    setChildText(*this, "enigma", true, artifact->enigma);
    setChildImage(*this, "icon", artifact->getImage());
}

// Filling the slots

ElementSlot* ArtifactsLayout::firstEmptySlot() const
{
    const auto empty = std::ranges::find_if(slots, [](const ElementSlot* slot) { return !slot->getElement(); });
    return empty == slots.end() ? nullptr : *empty;
}

void ArtifactsLayout::place(ElementSlot& slot, const std::string& element)
{
    slot.setElement(std::make_unique<ElementWidget>(element));
    for (const auto& hint : hints)
        hint->deactivate();
    playSoundIfEnabled("element_click");
}

void ArtifactsLayout::clearSlots()
{
    for (ElementSlot* slot : slots)
        slot->setElement(nullptr);
}

void ArtifactsLayout::startDrag(const std::string& element)
{
    endDrag();
    const float liftedScale = 1.3f;
    const int aboveAll = 1000;
    auto copy = std::make_unique<ElementWidget>(element);
    const ofRectangle& size = copy->getBounds();
    copy->setRect({0, 0, size.width * liftedScale, size.height * liftedScale});
    dragged = adopt(std::move(copy), aboveAll);
}

void ArtifactsLayout::endDrag()
{
    showTarget(nullptr);
    if (dragged)
        removeChild(dragged.get());
}

bool ArtifactsLayout::touchMoved(const ofPoint& point)
{
    const bool taken = isDragging() || Layout::touchMoved(point);
    if (isDragging())
        moveDragged(point);
    return taken;
}

bool ArtifactsLayout::touchUp(const ofPoint& point)
{
    if (!isDragging())
        return Layout::touchUp(point);
    moveDragged(point);
    const WidgetPointer<ElementSlot> slot = target;
    const std::string element = dragged->getElementName();
    touchCancelled(point);    // for whoever took the press it was no tap
    if (slot)
        place(*slot, element);
    return true;
}

void ArtifactsLayout::touchCancelled(const ofPoint& point)
{
    Layout::touchCancelled(point);
    endDrag();
}

void ArtifactsLayout::moveDragged(const ofPoint& point)
{
    dragged->setPosition(toLocal(point) - dragged->getBounds().getCenter());
    showTarget(findDropSlot());
}

// The nearest one within reach.
ElementSlot* ArtifactsLayout::findDropSlot() const
{
    const auto getRadius = [](const Widget& widget)
    { return std::min(widget.getBounds().width, widget.getBounds().height) / 2; };
    const auto getCenter = [](const Widget& widget)
    { return widget.getGlobalTransform().transformPoint(widget.getBounds().getCenter()); };

    ElementSlot* nearest = nullptr;
    float shortest = 0;
    for (ElementSlot* slot : slots)
    {
        const Widget* frame = slot->getFrame();
        if (!frame)
            continue;
        const ofPoint way = getCenter(*frame) - getCenter(*dragged);
        const float distance = std::hypot(way.x, way.y);
        if (distance > getRadius(*frame) + 0.35f * getRadius(*dragged) || (nearest && distance >= shortest))
            continue;
        nearest = slot;
        shortest = distance;
    }
    return nearest;
}

void ArtifactsLayout::showTarget(ElementSlot* slot)
{
    if (slot == target.get())
        return;
    const float grownScale = 1.15f;
    for (ElementSlot* changed : {target.get(), slot})
    {
        if (!changed)
            continue;
        changed->setScale(changed == slot ? grownScale : 1);
        if (Widget* mark = changed->findChild("target"))
            mark->setVisible(changed == slot);
    }
    target = slot;
}

// The answer

bool ArtifactsLayout::canBeSolved() const
{
    return artifact && !artifact->isPromo() && artifact->available && !artifact->opened;
}

bool ArtifactsLayout::canSubmit() const
{
    return canBeSolved() && !firstEmptySlot() && (!attempts || attempts->mayTry());
}

void ArtifactsLayout::submit()
{
    if (!canSubmit())
        return;
    std::vector<std::string> names;
    for (const ElementSlot* slot : slots)
        names.push_back(slot->getElement()->getElementName());

    if (artifact->checkElements(names))
    {
        artifact->opened = true;
        getArtifacts()->save();
        sendEvent("event_artifact_creation", this, artifact);
        postOpenGraphArtifact(artifact->id);
    }
    else
    {
        sendEvent("EFF_SUBMIT_FAILED", this);
        if (attempts)
            attempts->countFailure();
        sendEvent("event_artifact_creation_attempt", artifact, &names);
    }
    updateButtons();
}

static void showPart(Widget* button, const std::string& shown)
{
    for (const char* part : {"normal", "disabled", "buy"})
        if (Widget* child = button ? button->findChild(part) : nullptr)
            child->setVisible(part == shown);
}

void ArtifactsLayout::updateButtons()
{
    const bool isOver = attempts && !attempts->mayTry();
    showPart(findChild("submit", true), isOver ? "buy" : canSubmit() ? "normal" : "disabled");
    const bool isEmpty = std::ranges::none_of(slots, [](const ElementSlot* slot) { return slot->getElement(); });
    showPart(findChild("reset_all", true), isEmpty ? "disabled" : "normal");
}

// Hints

void ArtifactsLayout::hideElements(const std::vector<std::string>& names)
{
    hiddenElements.insert(names.begin(), names.end());
    alphabet->rebuild();
}

void ArtifactsLayout::useHint(const std::string& name)
{
    Commodity* const good = findCommodity(name);
    const auto hint = std::ranges::find_if(hints, [&](const auto& hint) { return hint->name == name; });
    if (!canBeSolved() || !good || good->getAmount() == 0 || hint == hints.end())
        return;
    if (const std::string refusal = (*hint)->activate(); !refusal.empty())
    {
        playSoundIfEnabled("no");
        showMessageBox(nullptr, 0, refusal, "DISMISS");
        return;
    }
    good->spend(1);
    playSoundIfEnabled("hint");
    sendEvent("event_hint_use", this, good);
    onHintUsed();
}

// Commands and events

void ArtifactsLayout::share(const std::string& network) const
{
    if (artifact)
        artifact->share(network);
}

void ArtifactsLayout::showInMenu() const
{
    if (!artifact)
        return;
    getMessageQueue()->addMessage("opened_artifact", artifact->id);
    changeLayout("back");
}

void ArtifactsLayout::goBack(const std::string& transition)
{
    changeLayout("back", transition);
}

bool ArtifactsLayout::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name == "slot_clear")
        clearSlots();
    else if (name == "submit")
        submit();
    else if (name == "back")
        goBack(params.empty() ? "" : params[0]);
    else if (name == "hint" && !params.empty())
        useHint(params[0]);
    else if (name == "share" && !params.empty())
        share(params[0]);
    else if (name == "dlg_hide" && !params.empty() && params[0] == "complete")
        showInMenu();
    else
        return false;
    return true;
}

bool ArtifactsLayout::onEvent(const Event& event)
{
    const auto* text = event.data.as<std::string>();
    auto* const slot = event.sender.as<ElementSlot>();
    if (event.name == "event_element_slot_dragged" && slot)
    {
        startDrag(slot->getElement()->getElementName());
        slot->setElement(nullptr);
    }
    else if (event.name == "event_element_slot" && slot && text)
    {
        auto* const landing = slot->findChildOf<AnimationController>("landing");
        if (*text == "add" && landing)
            landing->play(true);
        if (*text == "click")
            onSlotClicked(slot);
    }
    else if (event.name == "event_artifact_use_hint" && text)
        useHint(*text);
    else if (auto* const item = event.data.as<ArtHintItem>(); item && event.name == "event_artifact_need_buy_hint")
        item->showBuyBox();
    updateButtons();
    return false;
}
