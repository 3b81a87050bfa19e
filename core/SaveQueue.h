#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

class Device;

// The save files of a device: what is in each, and what the disk makes of it. They are written beside the running game,
// in the order in which they were given. What the disk refuses is tried again with the next save, and what somebody has
// taken away is written anew.
class SaveQueue
{
public:
    using TextMaker = std::function<std::string()>;
    using Reader = std::function<bool(const std::string& text)>;    // false for a text that makes no sense

    explicit SaveQueue(Device& device);
    ~SaveQueue();
    static SaveQueue& instance();    // of the device that the game runs on

    void write(const std::string& path, TextMaker makeText);    // runs beside the game, so it works on a copy
    bool read(const std::string& path, std::string& text);      // what was written last, whether on the disk or not
    // A save that makes no sense to its reader is set aside, and the one before it is read.
    bool read(const std::string& path, const Reader& reader);
    // All of these in the folder, by name, or none. What the disk has refused there before gives way to them.
    bool replace(const std::string& folder, const std::map<std::string, std::string>& texts);
    void deleteFile(const std::string& path);
    void deleteFolder(const std::string& folder);
    bool moveFolder(const std::string& folder, const std::string& newFolder);    // nothing may be in the new one
    bool finish();    // waits for the disk; whether it took all saves

private:
    using Text = std::shared_ptr<const TextMaker>;
    enum State
    {
        Saved,
        Waiting,
        Refused,      // by the disk, when it was last tried
        Unreadable    // it may be all that the player has found, so nothing is written over it
    };
    struct Record
    {
        Text text = nullptr;    // the latest; none where nobody knows it
        State state = Saved;
    };
    struct Task
    {
        std::string path;
        Text text;
    };

    void goOn(std::unique_lock<std::mutex>& guard);
    void run();
    void writeAll(std::unique_lock<std::mutex>& guard);
    void addMissing();
    void addRefused();
    void forget(std::unique_lock<std::mutex>& guard, const std::string& place);
    Text findUnwritten(const std::string& path);

    Device& device;
    std::mutex lock;
    std::condition_variable changed;
    std::map<std::string, Record> records;    // by path
    std::deque<Task> waiting;
    std::string writing;    // the path; "" while there is nothing to do
    bool isEnding = false;
    std::thread writer;
};
