/*
 * Writes a greeting into a child label at each appearance and again when the active player
 * changes.
 */
#include "screens/profiles/UserName.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/profiles/ProfileList.h"
#include "ui/widgets/Label.h"

void UserName::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    // Without the attribute the name set before stays, which is "txt" at first.
    labelName = getXmlAttribute(element, "widget", labelName);
}

void UserName::willAppear()
{
    Widget::willAppear();
    hearWhileShown({"e_change_active_user"});
    greet();
}

bool UserName::onEvent(const Event&)
{
    greet();
    return false;
}

void UserName::greet()
{
    const Profile* player = getProfiles()->getActive();
    // With nobody active, or somebody nameless, the label gets a general text by its key.
    if (player && player->getName() != ProfileList::firstPlayer)
        setChildText(*this, labelName, false, formatString(localizedText("HELLO_USERNAME"), player->getName()));
    else
        setChildText(*this, labelName, true, "USER_DEF_NAME");
}
