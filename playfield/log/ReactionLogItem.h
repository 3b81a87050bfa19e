#pragma once

#include "ui/Widget.h"

class LogicReactionInfo;

// A row of the log: the elements that met, then what came of them. Its layout has places "1" to "5".
class ReactionLogItem : public Widget
{
public:
    ReactionLogItem(const std::string& layoutFile, const LogicReactionInfo& reaction);

private:
    float addElementImage(int place, const std::string& element);    // its right edge; 0 without such a place
};
