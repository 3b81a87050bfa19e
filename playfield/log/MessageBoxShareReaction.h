#pragma once

#include "game/data/LogicReactionInfo.h"
#include "online/social/ShareBox.h"

// Offers to show friends what came of two elements: the ReactionLogItem "reaction_line", in the middle of the box.
class MessageBoxShareReaction : public ShareBox
{
public:
    MessageBoxShareReaction();
    void offer(const LogicReactionInfo& reaction, const std::string& preset = "");

private:
    void show(const LogicReactionInfo& reaction);
};
