/*
 * Builds conditions once at load, then evaluates them at each appearance and stores the answers as
 * properties of this widget.
 */
#include "playfield/widgets/ConditionCheckerWidget.h"

#include "core/Xml.h"

void ConditionCheckerWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);

    for (auto* child : getXmlChildren(element, "Condition"))
    {
        ConditionEntry entry = {createLogicCondition(getXmlAttribute(child, "class", "")),
                                getXmlAttribute(child, "name", ""), getXmlAttribute(child, "value", ""),
                                getXmlAttribute(child, "value_false", "")};
        // Entries without a condition or a name are dropped, so publish() can use both unchecked.
        if (!entry.condition || entry.name.empty())
            continue;
        entry.condition->load(child);
        entries.push_back(std::move(entry));
    }
}

void ConditionCheckerWidget::willAppear()
{
    for (const ConditionEntry& entry : entries)
        publish(entry);
    Widget::willAppear();    // the children look at the answers
}

void ConditionCheckerWidget::publish(const ConditionEntry& entry)
{
    const std::string progress = entry.condition->getProgressText();
    set(entry.name + "_str", progress);

    // With value "1" and no false value, the property is set while the condition holds and removed
    // otherwise, so that an answer from an earlier appearance doesn't linger.
    if (entry.value.empty())
        set(entry.name, progress);
    else if (entry.condition->check())
        set(entry.name, entry.value);
    else if (!entry.valueFalse.empty())
        set(entry.name, entry.valueFalse);
    else
        remove(entry.name);
}
