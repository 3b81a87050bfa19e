#pragma once

#include "game/data/LogicReactionInfo.h"
#include "ui/widgets/JButton.h"

// "ReactionLogItem": the elements that met, then what came of them, in the places "1" to "5" of its layout. A row of
// the log, and what the share box shows. A text "quote" says something about the last one where there is room beside
// it.
class ReactionLogItem : public JButton
{
public:
    using JButton::JButton;
    ReactionLogItem(const std::string& layoutFile, const LogicReactionInfo& reaction);

    void setReaction(const LogicReactionInfo& newReaction);
    const LogicReactionInfo& getReaction() const { return reaction; }

private:
    float addElementImage(int place, const std::string& element);    // its right edge; 0 without such a place
    void showQuote(float left);

    LogicReactionInfo reaction;
};
