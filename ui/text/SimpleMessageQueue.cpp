#include "ui/text/SimpleMessageQueue.h"

#include "core/EventDispatcher.h"

void SimpleMessageQueue::addMessage(const std::string& name, const std::string& message)
{
    if (name == "REACTION_RESULT" && hasMessage(name))
    {
        sendStatistic("STAT_ERROR", "addMessage(REACTION_RESULT)");
        clearMessages(name);
    }
    lists[name].push_back(message);
}

std::string SimpleMessageQueue::getMessage(const std::string& name)
{
    const auto list = lists.find(name);
    if (list == lists.end())
        return "";

    std::string message = std::move(list->second.front());
    list->second.pop_front();
    if (list->second.empty())
        lists.erase(list);
    return message;
}

std::string SimpleMessageQueue::peekMessage(const std::string& name) const
{
    const auto list = lists.find(name);
    return list == lists.end() ? "" : list->second.front();
}

void SimpleMessageQueue::clearMessages(const std::string& name)
{
    lists.erase(name);
}

bool SimpleMessageQueue::hasMessage(const std::string& name) const
{
    return lists.contains(name);
}
