#include "ui/MessageBoxPool.h"

#include "ui/JMessageBox.h"

#include <algorithm>

MessageBoxPool::MessageBoxPool() = default;
MessageBoxPool::~MessageBoxPool() = default;

JMessageBox* MessageBoxPool::acquire(const std::string& layoutFile)
{
    auto& waiting = free[layoutFile];
    if (waiting.empty())
    {
        waiting.push_back(std::make_unique<JMessageBox>(layoutFile));
        waiting.back()->pool = this;
    }
    auto& boxes = inUse[layoutFile];
    boxes.push_back(std::move(waiting.back()));
    waiting.pop_back();
    return boxes.back().get();
}

void MessageBoxPool::release(JMessageBox* box)
{
    auto& boxes = inUse[box->layoutFile];
    const auto found = std::find_if(boxes.begin(), boxes.end(), [&](const auto& used) { return used.get() == box; });
    if (found == boxes.end())
        return;
    free[box->layoutFile].push_back(std::move(*found));
    boxes.erase(found);
}

void MessageBoxPool::deleteFree()
{
    free.clear();
}
