/*
 * Fills the share box with a reaction and passes that reaction on to the network the player picks.
 */
#include "playfield/log/MessageBoxShareReaction.h"

#include "online/social/SocialPosting.h"
#include "playfield/log/ReactionLogItem.h"

MessageBoxShareReaction::MessageBoxShareReaction() : ShareBox("message_box/message_box_share_reaction.xml") {}

void MessageBoxShareReaction::offer(const LogicReactionInfo& reaction, const std::string& preset)
{
    // Both lambdas hold their own copy of the reaction, so the caller's may go while the box is
    // open.
    ask({.preset = preset,
         .show = [this, reaction] { show(reaction); },
         .share = [reaction](const std::string& network) { shareToNetwork(network, reaction); }});
}

void MessageBoxShareReaction::show(const LogicReactionInfo& reaction)
{
    auto* const line = findChildOf<ReactionLogItem>("reaction_line");
    if (!line)
        return;
    line->enabled = false;
    line->setReaction(reaction);
    line->willAppear();    // its elements have only just come
    // Centred only now, because setReaction changes the width of the row.
    line->setPositionXY((getRect().width - line->getRect().width) / 2, line->getRect().y);
}
