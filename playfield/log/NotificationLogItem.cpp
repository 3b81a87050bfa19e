/*
 * Fills a row of the log from one piece of news; a part that the layout lacks is skipped.
 */
#include "playfield/log/NotificationLogItem.h"

#include "core/LocalizedText.h"
#include "goods/NotificationInfo.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

NotificationLogItem::NotificationLogItem(const std::string& layoutFile, const NotificationInfo& notification)
{
    loadXmlFile(layoutFile);
    auto* clicker = findChildOf<JButton>("clicker");
    auto* icon = findChildOf<JImage>("1");
    auto* label = findChildOf<Label>("2");

    if (clicker && !notification.clickCommand.empty())
        clicker->addCommand(notification.clickCommand, notification.clickParam, notification.clickHandler);
    if (icon)
    {
        icon->contentMode = JImage::AspectFit;
        icon->setImagePath(notification.icon);
        icon->setVisible(icon->getImage());
    }
    if (!label)
        return;
    // With an icon at 10 that is 50 wide and a text at 60 that is 300 wide, the text moves to 10
    // and becomes 350 wide, so its right edge stays at 360.
    if (icon && !icon->getImage())
    {
        const ofRectangle &place = icon->getRect(), &text = label->getRect();
        label->setRect({place.x, text.y, text.width + place.width, text.height});
    }
    label->setText(false, localizedText(notification.getText()));
}
