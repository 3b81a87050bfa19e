/*
 * Holds a name in the command registry while the widget is present.
 */
#include "ui/CommandWidget.h"

#include "core/Xml.h"

void CommandWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    handlerName = getXmlAttribute(element, "handler", handlerName);
}

void CommandWidget::willAppear()
{
    Widget::willAppear();
    if (!handlerName.empty())
        getCommandHandlerRegistry()[handlerName] = this;
}

void CommandWidget::willDisappear()
{
    // A widget that has meanwhile taken the name keeps it.
    unregisterCommandHandler(handlerName, this);
    Widget::willDisappear();
}
