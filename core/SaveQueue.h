#pragma once

#include "core/Singleton.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

// Writes save files beside the running game, in the order in which they were given, and reads them. What the disk
// refuses is kept, and tried again with the next save. A save that goes past it may be undone by one that still waits.
class SaveQueue : public Singleton<SaveQueue>
{
public:
    using TextMaker = std::function<std::string()>;
    using Reader = std::function<bool(const std::string& text)>;    // false for a text that makes no sense

    ~SaveQueue();
    void write(const std::string& path, TextMaker makeText);    // runs beside the game, so it works on a copy
    bool read(const std::string& path, std::string& text);      // what was written last, whether on the disk or not
    // A save that makes no sense to its reader is set aside, and the one before it is read.
    bool read(const std::string& path, const Reader& reader);
    // All of these in the folder, by name, or none. What still waits for the disk would be written over them later.
    bool replace(const std::string& folder, const std::map<std::string, std::string>& texts);
    void forget(const std::string& folder);    // what still waits to be written there
    // What the disk has refused there is meant for another folder now.
    void moveFailed(const std::string& folder, const std::string& newFolder);
    bool finish();    // waits for the disk; whether it took all saves

private:
    struct Save
    {
        std::string path;
        TextMaker makeText;
    };
    using SavePointer = std::shared_ptr<const Save>;

    void goOn(std::unique_lock<std::mutex>& guard);
    void run();
    void writeNext(std::unique_lock<std::mutex>& guard);
    void tryFailedAgain();
    SavePointer findUnwritten(const std::string& path) const;

    std::mutex lock;
    std::condition_variable changed;
    std::deque<SavePointer> waiting;
    SavePointer writing;
    std::map<std::string, SavePointer> failed;    // by path; none of these waits again
    bool isEnding = false;
    std::thread writer;
};
