#include "planet/screen/PlanetMissionWidget.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/FormatTime.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/widgets/ElementWidget.h"
#include "goods/CommodityManager.h"
#include "planet/model/PlanetMissionMng.h"
#include "planet/screen/PlanetTutorial.h"
#include "planet/view/PlanetElementShower.h"
#include "progression/tutorials/TurorialMng.h"
#include "shop/widgets/CommodityWidget.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/animation/AnimationController.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <utility>

namespace
{
enum : DialogTag
{
    Description = 1,
    Congratulation = 2,
    Special = 3    // boxes of missions that have their own words
};
const char* const message = "mission_id";    // which mission a box is about

PlanetMissionMng& missions()
{
    return *getPlanetMissions();
}

TutorialDirection arrowDirection(const std::string& letter)
{
    return letter == "D"   ? TutorialDirection::Down
           : letter == "R" ? TutorialDirection::Right
           : letter == "U" ? TutorialDirection::Up
                           : TutorialDirection::Left;
}

void rememberMission(const std::string& id)
{
    SimpleMessageQueue& messages = *getMessageQueue();
    messages.clearMessages(message);
    messages.addMessage(message, id);
}

std::string takeMission()
{
    return getMessageQueue()->getMessage(message);
}

std::string tell(const char* text, const std::string& element)
{
    return formatString(localizedText(text), localizedText(element));
}

void showElement(Widget& parent, const std::string& id)
{
    if (auto* const element = parent.findChildOf<ElementWidget>("element"))
    {
        element->setElementName(id);
        element->willAppear();
    }
}

void showTimer(Widget& button, bool visible)
{
    for (const char* part : {"timer", "timer_plate"})
        button.setChildVisible(part, visible);
}

void showReward(Widget& box, const PlanetMission& mission)
{
    if (Widget* const reward = box.findChild("box", true))
        BonusPackWidget::setContents(*reward, findBonusPack(mission.rewardPack), true);
}
}

PlanetMissionWidget::~PlanetMissionWidget()
{
    dropNotices();
}

void PlanetMissionWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    direction = getXmlAttribute(element, "direction", "L").substr(0, 1);
}

void PlanetMissionWidget::willAppear()
{
    Widget::willAppear();
    dropNotices();    // of the last visit: the missions may have moved up
    checkCompleted = false;
    praisedElsewhere.clear();
    slots.clear();
    for (int number = 0; auto* button = findChildOf<JButton>(formatString("slot_%d", number)); ++number)
    {
        button->setVisible(false);
        slots.push_back({button, ""});
    }
    hearWhileShown({"e_appear_anim_finish", "e_ui_hide"});
}

bool PlanetMissionWidget::onEvent(const Event& event)
{
    if (event.name == "e_ui_hide")
        dropNotices();
    else
    {
        fillSlots();
        checkCompleted = true;
    }
    return false;
}

// The slots

void PlanetMissionWidget::fillSlots()
{
    auto slot = slots.begin();
    for (const auto& mission : missions().getMissions())
        if (slot != slots.end() && mission->isOpen())
            showMission(*slot++, *mission);
    for (; slot != slots.end(); ++slot)
    {
        slot->mission.clear();
        slot->button->setVisible(false);
    }
    missions().save();
}

void PlanetMissionWidget::showMission(Slot& slot, PlanetMission& mission)
{
    slot.mission = mission.id;
    slot.shownLeft = 0;
    JButton& button = *slot.button;
    showTimer(button, false);
    showElement(button, mission.id);
    button.set("mission", mission.id);
    button.delegate = this;
    button.setVisible(false);
    auto* const animation = button.findChildOf<AnimationController>("ani");
    if (animation)
        animation->play(true);
    else
        button.setVisible(true);

    if (mission.lastShowTime == 0)
    {
        notices.push_back(std::make_unique<Notice>());
        notices.back()->button = &button;
        notices.back()->animation = animation;
    }
    mission.lastShowTime = currentTime();
}

void PlanetMissionWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    for (Slot& slot : slots)
        updateTimer(slot);
    if (isPlayerFree())
        tellNews();
}

void PlanetMissionWidget::tellNews()
{
    if (!praisedElsewhere.empty() && !missions().findMission(praisedElsewhere))
    {
        praisedElsewhere.clear();
        checkCompleted = true;
    }
    if (checkCompleted && !PlanetElementShower::isShowRunning())
    {
        checkCompleted = false;
        if (PlanetMission* const done = missions().findCompletedMission())
            return congratulate(*done);
    }
    showNotices();
}

void PlanetMissionWidget::showNotices()
{
    for (const auto& notice : notices)
    {
        if (!notice->animation || notice->animation->getState() == AnimationController::Playing ||
            getTutorials()->getRunningCount() > 0)
            continue;
        const JButton* const slot = notice->button;
        notice->arrow.showArrowAtWidget(
            slot->getName() + "_popup", "NEW_MISSION_AVAILABLE",
            slot->has("tutorial_direction") ? tutorialDirectionFor(slot) : arrowDirection(direction), slot);
        notice->animation = nullptr;
    }
}

void PlanetMissionWidget::updateTimer(Slot& slot)
{
    const PlanetMission* const mission = missions().findMission(slot.mission);
    if (!mission || mission->endTime == 0 || mission->complete)
        return;
    const int64_t left = mission->getTimeLeft();
    if (left == 0)
    {
        slot.button->setVisible(false);
        dropNotice(slot.mission);
        missions().removeMission(std::exchange(slot.mission, ""));
        slot.shownLeft = 0;
        return;
    }
    if (left == slot.shownLeft)
        return;
    slot.shownLeft = left;
    if (auto* const timer = slot.button->findChildOf<Label>("timer"))
    {
        timer->setText(false, formatTime(left, timer->getColor()));
        showTimer(*slot.button, true);
    }
}

// Boxes

void PlanetMissionWidget::buttonClicked(JButton* button)
{
    const std::string id = getPropertyOr(button, "mission", "");
    dropNotice(id);
    if (!id.empty())
        rememberMission(id);
    showMessageBoxOfType("/message_box/message_box_mission.xml", this, Description, tell("MISSION_ELEMENT_DESC", id),
                         "MESSAGEBOX_CONTINUE");
}

void PlanetMissionWidget::congratulate(PlanetMission& mission)
{
    const std::string id = mission.id;
    rememberMission(id);
    if (const auto special = mission.onCongratulate; special && special(mission))    // it may be gone now
    {
        praisedElsewhere = id;
        return;
    }
    showMessageBoxOfType("/message_box/message_box_mission_congratulation.xml", this, Congratulation,
                         tell("MISSION_ELEMENT_CONGRATULATION", mission.id), "MESSAGEBOX_CONTINUE");
}

void PlanetMissionWidget::dialogShown(Dialog* dialog, DialogTag tag)
{
    const std::string id = takeMission();
    PlanetMission* const mission = missions().findMission(id);
    if (!mission || !dialog)
        return;

    auto* const box = dynamic_cast<JMessageBox*>(dialog);
    if (tag == Special && box && mission->onFillBox)
        mission->onFillBox(*box, Special, *mission);
    if (tag != Special)
    {
        if (tag == Description)
            setChildText(*dialog, "title", false, tell("MISSION_ELEMENT_NAME", id));
        showElement(*dialog, id);
        showReward(*dialog, *mission);
    }
    if (tag != Description)
        rememberMission(id);    // for the end
}

void PlanetMissionWidget::dialogClosed(Dialog* dialog, DialogTag tag)
{
    if (tag == Description)
        return;
    const std::string id = takeMission();
    PlanetMission* const mission = missions().findMission(id);
    if (tag == Congratulation)
        return collect(id);
    auto* const box = dynamic_cast<JMessageBox*>(dialog);
    if (mission && box && mission->onBoxButton)
        mission->onBoxButton(*box, Special, *mission);
}

void PlanetMissionWidget::collect(const std::string& id)
{
    missions().payMission(id);
    if (PlanetMission* const next = missions().findCompletedMission())
        congratulate(*next);
}

void PlanetMissionWidget::dropNotice(const std::string& mission)
{
    std::erase_if(notices,
                  [&](const auto& notice)
                  {
                      const bool isOver = getPropertyOr(notice->button, "mission", "") == mission;
                      if (isOver)
                          notice->arrow.removeArrows();
                      return isOver;
                  });
}

void PlanetMissionWidget::dropNotices()
{
    if (notices.empty())
        return;
    if (auto* const element = notices.back()->button->findChildOf<ElementWidget>("element"))
        config().setString("last_minicvest_visible", element->getElementName());
    for (const auto& notice : notices)
        notice->arrow.removeArrows();
    notices.clear();
}
