#pragma once

#include "core/EventDispatcher.h"
#include "game/data/LogicReactionInfo.h"
#include "ui/Layout.h"

class BaseGroupLandscapeGameWidget;

// "LayoutGroupsLandscape": the playfield. Its layout holds the table "game" and the "toolbar" with the buttons "pause",
// "back", "hint", "next_episode" and "log", of which those show that make sense now. While shown it hears commands as
// "layout_groups".
class LayoutGroupsLandscape : public Layout, public EventListener
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void onBack() override;    // closes what is open, else leaves the playfield
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;    // always false
    bool onEvent(const Event& event) override;

protected:
    virtual LogicReactionInfo findHintReaction(int kind);
    void postHintElement(const std::string& element);    // for the screen that describes it
    void useHint(int kind);    // 1 tells of an element, 2 opens two groups, 3 combines two elements

    BaseGroupLandscapeGameWidget* table = nullptr;    // the child "game"

private:
    std::string shownPackage;    // another one begins with its groups, whatever was open before

    void updateToolbar();
    void showPane(int side, const std::vector<std::string>& parameters);
    bool showHint(const LogicReactionInfo& reaction, int kind);
    bool showSources(const LogicReactionInfo& reaction, bool combine);
    void showUnpaidHint();
};
