#include "core/SaveQueue.h"

#include "core/Device.h"

#include <algorithm>
#include <system_error>
#include <utility>

SaveQueue::~SaveQueue()
{
    {
        const std::lock_guard guard(lock);
        isEnding = true;
    }
    changed.notify_all();
    if (writer.joinable())
        writer.join();
}

void SaveQueue::write(const std::string& path, TextMaker makeText)
{
    std::unique_lock guard(lock);
    if (!waiting.empty() && waiting.back()->path == path)
        waiting.pop_back();    // nothing else came between, so the new one says it all
    waiting.push_back(std::make_shared<Save>(Save{path, std::move(makeText)}));
    failed.erase(path);
    goOn(guard);
}

void SaveQueue::goOn(std::unique_lock<std::mutex>& guard)
{
    try
    {
        if (!writer.joinable())
            writer = std::thread(&SaveQueue::run, this);
        changed.notify_all();
    }
    catch (const std::system_error&)
    {
        while (!waiting.empty())    // there are no more threads, so the game has to wait for the disk
            writeNext(guard);
    }
}

SaveQueue::SavePointer SaveQueue::findUnwritten(const std::string& path) const
{
    const auto hasSamePath = [&](const SavePointer& save) { return save && save->path == path; };
    const auto latest = std::find_if(waiting.rbegin(), waiting.rend(), hasSamePath);
    if (latest != waiting.rend())
        return *latest;
    if (const auto save = failed.find(path); save != failed.end())
        return save->second;
    return hasSamePath(writing) ? writing : nullptr;
}

bool SaveQueue::read(const std::string& path, std::string& text)
{
    std::unique_lock guard(lock);
    const SavePointer save = findUnwritten(path);
    guard.unlock();
    if (!save)
        return Device::instance()->readSaveFile(path, text);
    text = save->makeText();
    return true;
}

bool SaveQueue::read(const std::string& path, const Reader& reader)
{
    std::string text;
    return read(path, text) && (reader(text) || (Device::instance()->recoverSaveFile(path, text) && reader(text)));
}

bool SaveQueue::replace(const std::string& folder, const std::map<std::string, std::string>& texts)
{
    return finish() && Device::instance()->replaceSaveFiles(folder, texts);
}

void SaveQueue::forget(const std::string& folder)
{
    const auto isInside = [&](const SavePointer& save) { return save && save->path.starts_with(folder + "/"); };
    std::unique_lock guard(lock);
    std::erase_if(waiting, isInside);
    changed.wait(guard, [&] { return !isInside(writing); });
    std::erase_if(failed, [&](const auto& entry) { return isInside(entry.second); });
}

void SaveQueue::moveFailed(const std::string& folder, const std::string& newFolder)
{
    const std::lock_guard guard(lock);
    for (const auto& [path, save] : std::exchange(failed, {}))
    {
        const bool isInside = path.starts_with(folder + "/");
        const std::string newPath = isInside ? newFolder + path.substr(folder.size()) : path;
        failed[newPath] = std::make_shared<Save>(Save{newPath, save->makeText});
    }
}

bool SaveQueue::finish()
{
    std::unique_lock guard(lock);
    tryFailedAgain();
    if (!waiting.empty())
        goOn(guard);
    changed.wait(guard, [this] { return waiting.empty() && !writing; });
    return failed.empty();
}

void SaveQueue::run()
{
    std::unique_lock guard(lock);
    while (true)
    {
        changed.wait(guard, [this] { return !waiting.empty() || isEnding; });
        if (waiting.empty())
            return;
        writeNext(guard);
    }
}

// The guard is open meanwhile.
void SaveQueue::writeNext(std::unique_lock<std::mutex>& guard)
{
    const SavePointer save = writing = waiting.front();
    waiting.pop_front();
    guard.unlock();
    const bool isWritten = Device::instance() && Device::instance()->writeSaveFile(save->path, save->makeText());
    guard.lock();
    writing = nullptr;
    if (isWritten)
        tryFailedAgain();
    else if (!findUnwritten(save->path))    // no newer one
        failed[save->path] = save;
    changed.notify_all();
}

void SaveQueue::tryFailedAgain()
{
    for (const auto& [path, save] : failed)
        waiting.push_back(save);
    failed.clear();
    changed.notify_all();
}
