#pragma once

#include "game/data/LogicCondition.h"
#include "ui/Widget.h"

#include <memory>
#include <string>
#include <vector>

// "ConditionCheckerWidget": asks conditions of the game's script each time it appears, and tells the widgets in it the
// answers as properties, for their show_if and their texts.
// <Condition class="count_elements" count="20" name="quest_open" value="1" value_false="0"/> sets "quest_open", and
// "quest_open_str" to how far the player is. Without a value "quest_open" is the progress too.
class ConditionCheckerWidget : public Widget
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;

private:
    struct ConditionEntry
    {
        std::unique_ptr<LogicCondition> condition;
        std::string name;
        std::string value;
        std::string valueFalse;
    };
    void publish(const ConditionEntry& entry);

    std::vector<ConditionEntry> entries;
};
