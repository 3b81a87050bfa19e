#pragma once

#include "ui/CommandHandler.h"
#include "ui/Widget.h"

// A widget that takes the commands to its attribute "handler", from its appearance until it begins to go.
class CommandWidget : public Widget, public CommandHandler
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;

private:
    std::string handlerName;
};
