#pragma once

#include "ui/widgets/ScrollView.h"

class Game;
class LogicReactionInfo;
class NotificationInfo;

// "ReactionLogWidget": what the player has combined in this game and what he was told, the newest at the bottom.
// <ReactionLogWidget reaction_item_xml="reaction_row.xml" notification_item_xml="notification_row.xml"/>
class ReactionLogWidget : public ScrollView
{
public:
    using ScrollView::ScrollView;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didAppear() override;    // the news count as read
    void didDisappear() override;

private:
    void buildRows();
    void showNewest();

    std::string reactionRowFile;
    std::string notificationRowFile;
};
