#pragma once

#include "ui/Widget.h"

class NotificationInfo;

// A row of the log: a piece of news. Its layout has a button "clicker", the icon "1" and the text "2", which takes the
// icon's place when there is none.
class NotificationLogItem : public Widget
{
public:
    NotificationLogItem(const std::string& layoutFile, const NotificationInfo& notification);
};
