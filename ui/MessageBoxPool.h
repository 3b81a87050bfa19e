#pragma once

#include "core/Published.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class JMessageBox;

// Keeps closed message boxes, by layout file, so that the next one opens at once. Owns all its boxes.
class MessageBoxPool
{
public:
    MessageBoxPool();
    ~MessageBoxPool();

    JMessageBox* acquire(const std::string& layoutFile = "");    // with the texts of its last use
    void release(JMessageBox* box);                              // the box does so itself when it has closed
    void deleteFree();                                           // to save memory while the game is in the background

private:
    using Boxes = std::map<std::string, std::vector<std::unique_ptr<JMessageBox>>>;
    Boxes free;
    Boxes inUse;
    Published<MessageBoxPool> published{this};
};

inline MessageBoxPool* getMessageBoxPool()
{
    return Published<MessageBoxPool>::get();
}
