#pragma once

#include "core/StringStringProperty.h"
#include "core/TimeHolder.h"

#include <string>
#include <vector>

// A piece of news for the player: an achievement, an unlocked game, a hint that is back.
class NotificationInfo : public TimeHolder, public ISerializable
{
public:
    NotificationInfo();
    // A click on it sends the command.
    NotificationInfo(const std::string& message, const std::string& icon, const std::string& clickCommand = "",
                     const std::string& clickParam = "");

    std::string getText() const;    // in the player's language
    std::string getTagName() const;
    bool serialize(TiXmlElement* element) const override;
    bool deserialize(const TiXmlElement* element) override;

    std::string message;    // a key
    std::string icon;
    std::string clickCommand;
    std::string clickParam;
    std::string clickHandler;
    bool shown = false;

protected:
    std::vector<std::string> values;    // keys or texts for the gaps in the message

private:
    std::string clickParamKey;    // stands for the parameter in the save, where the dictionary has one
};

// With values for the gaps in the message.
class NotificationInfo2 : public NotificationInfo
{
public:
    NotificationInfo2(const std::string& message, const std::string& value, const std::string& icon);
};

class NotificationInfo3 : public NotificationInfo
{
public:
    NotificationInfo3(const std::string& message, const std::string& value1, const std::string& value2,
                      const std::string& icon);
};
