#pragma once

#include "playfield/log/MessageBoxShareReaction.h"
#include "ui/widgets/ScrollView.h"

#include <memory>

// "ReactionLogWidget": what the player has combined in this game and what he was told, the newest at the bottom. A tap
// on what he has combined offers to share it.
// <ReactionLogWidget reaction_item_xml="reaction_row.xml" notification_item_xml="notification_row.xml"/>
class ReactionLogWidget : public ScrollView, public JButtonDelegate
{
public:
    using ScrollView::ScrollView;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void didAppear() override;    // the news count as read
    void didDisappear() override;
    void buttonClicked(JButton* button) override;

private:
    void buildRows();
    void addReactionItem(const LogicReactionInfo& reaction);
    void showNewest();

    std::string reactionRowFile;
    std::string notificationRowFile;
    std::unique_ptr<MessageBoxShareReaction> shareBox;
};
