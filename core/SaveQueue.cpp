/*
 * Keeps the latest text maker of each path in `records` and the writes still to do in `waiting`,
 * which one writer thread, started when first needed, works off in order. `lock` guards both, and
 * also `writing`, the path now at the disk; it is open while a text is made and written. Whoever
 * needs the writer to catch up sleeps on `changed`. A refused text stays in its record, is read
 * from there, and is queued again after the next write that succeeds.
 */
#include "core/SaveQueue.h"

#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "core/Log.h"
#include "core/MainThread.h"
#include "core/Paths.h"
#include "core/Utf8.h"

#include <algorithm>
#include <system_error>
#include <utility>

namespace
{
void tell(const std::string& event)
{
    runOnMainThread([event] { sendEvent(event); });
}

std::shared_ptr<const SaveQueue::TextMaker> keepText(const std::string& text)
{
    return std::make_shared<const SaveQueue::TextMaker>([text] { return text; });
}

bool isInside(const std::string& path, const std::string& folder)
{
    // The slash keeps "Anna/a" out of the folder "Ann".
    return path.starts_with(folder + "/");
}
}

SaveQueue::SaveQueue(Device& device) : device(device) {}

SaveQueue& SaveQueue::instance()
{
    return *Device::instance()->saves;
}

SaveQueue::~SaveQueue()
{
    {
        const std::lock_guard guard(lock);
        isEnding = true;
    }
    changed.notify_all();
    // The writer leaves its loop only when nothing waits, so this join lasts until the remaining
    // saves have been tried.
    if (writer.joinable())
        writer.join();
}

// Writing

void SaveQueue::write(const std::string& path, TextMaker makeText)
{
    std::unique_lock guard(lock);
    Record& record = records[path];
    record.text = std::make_shared<const TextMaker>(std::move(makeText));
    // Nothing is queued over a file that couldn't be read, but the new text is kept, so later
    // reads still get it.
    if (record.state == Unreadable)
        return;
    // A Refused record stays Refused until it is tried again, so writeAll doesn't announce the
    // same trouble twice.
    if (record.state == Saved)
        record.state = Waiting;
    if (!waiting.empty() && waiting.back().path == path)
        waiting.pop_back();    // nothing else came between, so the new one says it all
    waiting.push_back({path, record.text});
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
        writeAll(guard);    // there are no more threads, so the game has to wait for the disk
    }
}

void SaveQueue::run()
{
    std::unique_lock guard(lock);
    while (!isEnding || !waiting.empty())
    {
        writeAll(guard);
        changed.wait(guard, [this] { return !waiting.empty() || isEnding; });
    }
}

// The guard is open while the disk is at work.
void SaveQueue::writeAll(std::unique_lock<std::mutex>& guard)
{
    addMissing();
    while (!waiting.empty())
    {
        const Task task = waiting.front();
        waiting.pop_front();
        // Set before the guard opens, so that finish and forget can see a file that has left
        // `waiting` but isn't done.
        writing = task.path;
        guard.unlock();
        // Made and written with the lock open, so a slow maker or disk doesn't hold up those who
        // call write.
        const bool isWritten = device.writeSaveFile(task.path, (*task.text)());
        guard.lock();
        writing.clear();

        const auto isRefused = [](const auto& entry) { return entry.second.state == Refused; };
        // Asked before this record gets its new state, so the first refusal is told and further
        // ones are not while a record is still Refused.
        if (!isWritten && std::ranges::none_of(records, isRefused))
            tell("event_save_failed");    // a full disk is one trouble, however many files it refuses
        // forget may have erased the record meanwhile, hence the search. If write has put in a
        // newer text, the pointers differ and the file isn't Saved yet.
        if (const auto record = records.find(task.path); record != records.end())
            record->second.state = !isWritten ? Refused : record->second.text == task.text ? Saved : Waiting;
        // Only after a success: a refused file queued again after its own failure would keep this
        // loop going for ever.
        if (isWritten)
            addRefused();
        changed.notify_all();
    }
}

void SaveQueue::addMissing()
{
    for (auto& [path, record] : records)
    {
        // Waiting and Refused records are dealt with elsewhere, and without a text there is
        // nothing to write back.
        if (record.state != Saved || !record.text || device.fileExists(path))
            continue;
        record.state = Waiting;
        waiting.push_back({path, record.text});
    }
}

void SaveQueue::addRefused()
{
    // Tasks are compared by the pointer to their maker, so a refused text that is already queued
    // isn't added twice.
    for (const auto& [path, record] : records)
        if (record.state == Refused && std::ranges::find(waiting, record.text, &Task::text) == waiting.end())
            waiting.push_back({path, record.text});
}

bool SaveQueue::finish()
{
    std::unique_lock guard(lock);
    addMissing();
    addRefused();
    if (!waiting.empty())
        goOn(guard);
    // Both must be empty, since the last task leaves `waiting` before its file is written.
    changed.wait(guard, [this] { return waiting.empty() && writing.empty(); });
    // A file that couldn't be read and has no newer text doesn't spoil the answer, as nothing of
    // it is left to write.
    return std::ranges::all_of(records,
                               [](const auto& entry) { return entry.second.state == Saved || !entry.second.text; });
}

bool SaveQueue::replace(const std::string& folder, const std::map<std::string, std::string>& texts)
{
    // Works off what was queued earlier, which could otherwise land on top of the new files.
    finish();
    if (!device.replaceSaveFiles(folder, texts))
        return false;
    const std::lock_guard guard(lock);
    // A new record starts as Saved, which drops a refused text of the same name. Other names in
    // the folder keep theirs.
    for (const auto& [name, text] : texts)
        records[joinPath(folder, name)] = {keepText(text)};
    return true;
}

// Reading

SaveQueue::Text SaveQueue::findUnwritten(const std::string& path)
{
    const std::lock_guard guard(lock);
    const auto record = records.find(path);
    // A Saved text whose file has gone counts as unwritten, so read answers from memory if the
    // text is known.
    const bool isWritten = record == records.end() || (record->second.state == Saved && device.fileExists(path));
    return isWritten ? nullptr : record->second.text;
}

bool SaveQueue::read(const std::string& path, std::string& text)
{
    const auto keep = [&text](const std::string& read)
    {
        text = isPlainText(read) ? read : "";    // damage makes noise of it
        // Noise has become "" and differs from `read`, which means false; an empty save is equal
        // either way and counts as read.
        return text == read;
    };
    return read(path, keep);
}

bool SaveQueue::read(const std::string& path, const Reader& reader)
{
    if (const Text unwritten = findUnwritten(path))
        return reader((*unwritten)());

    std::string text;
    SaveState state = device.readSave(path, text);
    // The reader may be called twice: for this text, and, if it refuses that one, for what
    // recoverSave brings.
    bool isRead = hasText(state) && reader(text);
    if (hasText(state) && !isRead)
    {
        state = device.recoverSave(path, text);
        isRead = hasText(state) && reader(text);
    }
    if (state == SaveState::Repaired || state == SaveState::Damaged)
        tell(isRead ? "event_save_repaired" : "event_save_lost");

    const std::lock_guard guard(lock);
    Record& record = records[path];
    // What was read is kept, so addMissing can restore the file if it disappears.
    if (state != SaveState::Unreadable)
        record = {isRead ? keepText(text) : nullptr};
    else if (std::exchange(record, {nullptr, Unreadable}).state != Unreadable)
    {
        // std::exchange returned the former state, so repeated attempts at the same unreadable
        // file are told once.
        ofLog(OF_ERROR, "%s: can't be read, so it stays as it is", path);
        tell("event_save_unreadable");
    }
    return isRead;
}

// Folders

void SaveQueue::deleteFile(const std::string& path)
{
    std::unique_lock guard(lock);
    forget(guard, path);
    // The guard is still locked after forget, so the writer can't begin on this file before it is
    // deleted.
    device.deleteFile(path);
}

void SaveQueue::deleteFolder(const std::string& folder)
{
    std::unique_lock guard(lock);
    forget(guard, folder);
    device.removeDirectory(folder);
}

// Or a late save would bring it back.
void SaveQueue::forget(std::unique_lock<std::mutex>& guard, const std::string& place)
{
    const auto isMeant = [&place](const std::string& path) { return path == place || isInside(path, place); };
    std::erase_if(records, [&](const auto& record) { return isMeant(record.first); });
    std::erase_if(waiting, [&](const Task& task) { return isMeant(task.path); });
    // A write already at the disk can't be called back, so the caller waits for it and then
    // deletes its result too.
    changed.wait(guard, [&] { return !isMeant(writing); });
}

bool SaveQueue::moveFolder(const std::string& folder, const std::string& newFolder)
{
    finish();
    const std::lock_guard guard(lock);
    if (!device.moveDirectory(folder, newFolder))
    {
        tell("event_save_failed");
        return false;
    }
    // Records take the new prefix, so refused texts are tried in the new place: from "Ann" to
    // "Bob", "Ann/a" becomes "Bob" + "/a".
    for (const auto& [path, record] : std::exchange(records, {}))
        records[isInside(path, folder) ? newFolder + path.substr(folder.size()) : path] = record;
    return true;
}
