/*
 * Adds to the element image what a layout needs: attributes for the name and frame, a switch for
 * the drawn name, and a name taken from the message queue.
 */
#include "game/widgets/ElementWidget.h"

#include "core/Xml.h"
#include "ui/text/SimpleMessageQueue.h"

ElementWidget::ElementWidget(const std::string& elementName) : ElementImage(elementName) {}

void ElementWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    ElementImage::loadFromXml(basePath, element);
    assignElementName(getXmlAttribute(element, "element", getElementName()));
    showName = getXmlAttributeInt(element, "show_name", showName) != 0;
    queueKey = getXmlAttribute(element, "queue_key", queueKey);
    // Without the attribute the frame stays as it was, but an unknown word sets NoFrame.
    if (const std::string frame = getXmlAttribute(element, "frame"); !frame.empty())
        setFrameKind(parseElementFrameKind(frame));
}

void ElementWidget::willAppear()
{
    SimpleMessageQueue* messages = getMessageQueue();
    // A missing or empty message keeps the name from the layout. The name is set before the base
    // class appears.
    if (messages && !queueKey.empty())
        if (const std::string message = messages->getMessage(queueKey); !message.empty())
            assignElementName(message);
    ElementImage::willAppear();
}

void ElementWidget::setElementName(const std::string& name)
{
    // Only the name changes here; the state in a game, if there is one, stays attached.
    assignElementName(name);
}

void ElementWidget::drawName()
{
    if (showName)
        ElementImage::drawName();
}
