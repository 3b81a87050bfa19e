#pragma once

#include "core/EventDispatcher.h"
#include "progression/tutorials/TutorialPopup.h"
#include "ui/Dialog.h"
#include "ui/widgets/JButton.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class AnimationController;
class PlanetMission;

// "PlanetMissionWidget": the missions that run, a button each, called "slot_0" and so on. Each button has an "element",
// the animation "ani" that brings it and, for missions with a limit, the text "timer". A press tells more; what the
// player has fulfilled is praised and paid, one after another. <PlanetMissionWidget direction="L"> says where the
// arrows at new missions point, and the property "tutorial_direction" of a button where its own does.
class PlanetMissionWidget : public Widget, public EventListener, public JButtonDelegate, public DialogDelegate
{
public:
    using Widget::Widget;
    ~PlanetMissionWidget() override;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;
    void buttonClicked(JButton* button) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    struct Slot
    {
        JButton* button;
        std::string mission;      // its id; "": none
        int64_t shownLeft = 0;    // seconds on the timer
    };
    struct Notice    // of a new mission
    {
        JButton* button;
        WidgetPointer<AnimationController> animation;    // that it waits for; null once it is shown
        TutorialPopup arrow;
    };

    void fillSlots();
    void showMission(Slot& slot, PlanetMission& mission);
    void tellNews();
    void showNotices();
    void updateTimer(Slot& slot);
    void congratulate(PlanetMission& mission);
    void collect(const std::string& id);
    void dropNotice(const std::string& mission);
    void dropNotices();

    bool checkCompleted = false;
    std::string praisedElsewhere;    // a mission with words of its own, until it is paid
    std::string direction = "L";
    std::vector<Slot> slots;
    std::vector<std::unique_ptr<Notice>> notices;
};
