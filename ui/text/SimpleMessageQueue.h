#pragma once

#include "core/Published.h"

#include <deque>
#include <map>
#include <string>

// Messages that one screen leaves for another, by name, oldest first.
class SimpleMessageQueue
{
public:
    void addMessage(const std::string& name, const std::string& message);    // only one "REACTION_RESULT" ever waits
    std::string getMessage(const std::string& name);                         // takes it out; "" when there is none
    std::string peekMessage(const std::string& name) const;                  // leaves it there
    void clearMessages(const std::string& name);
    bool hasMessage(const std::string& name) const;

private:
    std::map<std::string, std::deque<std::string>> lists;    // never an empty one
    Published<SimpleMessageQueue> published{this};
};

inline SimpleMessageQueue* getMessageQueue()
{
    return Published<SimpleMessageQueue>::get();
}
