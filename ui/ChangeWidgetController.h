#pragma once

#include "core/IUpdatable.h"
#include "core/Published.h"
#include "ui/Preparation.h"
#include "ui/WidgetPointer.h"
#include "ui/animation/EffectorGroup.h"

#include <optional>
#include <set>
#include <string>
#include <vector>

class ChangeWidgetController;

// The owner of the widgets among which a controller switches.
class ChangeWidgetControllerDelegate
{
public:
    virtual ~ChangeWidgetControllerDelegate() = default;
    virtual void layoutWillChange(ChangeWidgetController* controller, const std::string& name) = 0;    // to that one
    virtual void layoutDidChange(ChangeWidgetController* controller, const std::string& name) = 0;
    virtual Widget* getLayout(ChangeWidgetController* controller, const std::string& name) = 0;    // creates nothing
    virtual Widget* acquireLayout(ChangeWidgetController* controller, const std::string& name) = 0;
    virtual void releaseLayout(ChangeWidgetController* controller, const std::string& name) = 0;
};

// Shows one widget of a set and changes to others with a transition and a history to go back in: the screens of the
// game, or the panes of one screen. Loads ahead what may be needed next, a few milliseconds in each frame.
class ChangeWidgetController : public IUpdatable
{
public:
    static constexpr const char* Back = "CWC_BACK";    // as a name: the widget before this one

    // Dropped while a change is under way. The transition is a LayoutSwitchAnimation; any other name: at once.
    void changeLayout(const std::string& name, const std::string& transition = "");
    void setLayout(const std::string& name);    // at once, without transition, history or word to the delegate
    void reopen();    // the current widget leaves and appears anew, as something else is to be seen on it
    void preloadLayout(const std::string& name);
    void backToLayout(const std::vector<std::string>& names,
                      const std::string& transition = "");    // the nearest of them
    void popTo(const std::vector<std::string>& names);        // forgets the history after the nearest of them

    void update(double elapsedMs) override;    // also the current widget
    void draw();
    void reset();
    void clearLoadQueue();

    bool isBusy() const;                                                // a change is asked for or its transition runs
    bool isSettled() const { return !isBusy() && !hasJustSwitched; }    // the player has seen the current widget
    bool isPreparingNext() const { return state == PreparingNext; }
    const std::string& getCurrentName() const { return currentName; }

    std::vector<std::string> history;    // the newest last
    bool keepHistory = true;
    bool postWidgetEvent = true;    // "event_widget_did_change" after each change
    ChangeWidgetControllerDelegate* delegate = nullptr;

private:
    enum State
    {
        Idle,
        PreparingNext,
        Transition
    };
    struct Change
    {
        std::string name;
        std::string transition;
    };

    void startPreparingNext();
    void switchWidgets();
    void finishChange();
    void startTransition(const std::string& name);
    std::string findTarget();
    bool isSkippedByBack(const std::string& name);
    Widget* find(const std::string& name);
    Widget* getOrAcquire(const std::string& name);
    void releaseIfHeld(const std::string& name);

    State state = Idle;
    std::string previousName;
    std::string currentName;
    bool hasJustSwitched = false;
    LoadQueue loadQueue;
    Preparation next;
    std::optional<Change> pendingChange;
    std::set<std::string> acquiredNames;
    EffectorGroup transitions;
};

inline ChangeWidgetController* getNavigation()
{
    return Published<ChangeWidgetController>::get();
}
