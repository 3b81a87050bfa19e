#pragma once

#include "ui/Widget.h"

// "GameProgressWidget": how much of a game is found, as the text "value" or the bar "progress".
// <GameProgressWidget game="quest_1" hide="0"/> It hides while the game is locked and, unless told otherwise, once it
// is completed.
class GameProgressWidget : public Widget
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;

private:
    std::string package;
    bool hidesWhenCompleted = true;
};
