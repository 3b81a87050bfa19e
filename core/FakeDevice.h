/*
 * Stands in for the disk, the store, the clipboard and the notifications. Files live in a map from
 * full path to content, behind a lock that the file methods hold for their whole work, because
 * saves may be written on another thread. Tests steer the outcome through public fields such as
 * writesFail, refusesPurchases and priceOfAll, and read back what was asked for. Store callbacks
 * for purchases are kept for the test to call, while a request for products is answered at once.
 */
#pragma once

#include "core/Device.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Services.h"

#include <map>
#include <mutex>
#include <set>
#include <string>
#include <utility>
#include <vector>

// Files in memory. The game writes saves and reads pictures beside the test.
class FakeFiles : public std::map<std::string, std::string>
{
public:
    using Map = std::map<std::string, std::string>;

    FakeFiles() = default;
    // Copies the entries under the other's lock. The mutex can't be copied, so each object has its
    // own.
    FakeFiles(const FakeFiles& other) : Map(other.copy()) {}
    // The copy is finished, and the other's lock given back, before this object's lock is taken.
    // The two are never held together here, so threads that assign in opposite directions don't
    // block each other.
    FakeFiles& operator=(const FakeFiles& other) { return *this = other.copy(); }
    // Takes the new entries by value and swaps them in, so the lock is held only for the swap; the
    // former entries go with the parameter, after the guard.
    FakeFiles& operator=(Map files)
    {
        const std::lock_guard guard(lock);
        swap(files);
        return *this;
    }
    // The lock covers finding or adding the entry, not what is done through the reference
    // afterwards. Where another thread may use the same entry, the caller holds the lock itself,
    // as writeSaveFile does.
    std::string& operator[](const std::string& path)
    {
        const std::lock_guard guard(lock);
        return Map::operator[](path);
    }
    size_type erase(const std::string& path)
    {
        const std::lock_guard guard(lock);
        return Map::erase(path);
    }
    void clear() { *this = Map(); }

    // Recursive, because FakeDevice holds it while it calls operator[], erase or the assignment,
    // which lock again. Mutable, so that copy can lock a const object. Inherited members such as
    // find, contains and iteration don't lock: take it before using them.
    mutable std::recursive_mutex lock;

private:
    Map copy() const
    {
        const std::lock_guard guard(lock);
        return *this;
    }
};

// A device for tests: its files lie in memory, and it remembers what it was asked to open.
class FakeDevice : public Device
{
public:
    FakeDevice() { setServices(""); }
    // Must happen in this body: once the base destructor runs, the files, the flags and the
    // overrides that a pending write needs are gone.
    ~FakeDevice() override { saves->finish(); }

    FakeFiles files;                  // data and save files by full path
    std::set<std::string> folders;    // empty ones; those of the files need no entry
    // While set, writeSaveFile and replaceSaveFiles store nothing and return false.
    bool writesFail = false;
    // Runs with the files locked, after a failed write too. It may use the files itself, but must
    // not wait for another thread that needs them.
    std::function<void()> afterWrite;    // of a save; on the thread that writes
    std::vector<std::string> openedUrls;
    std::string clipboard;

    struct Purchase
    {
        std::string storeId;
        PurchaseCallback result;    // the test answers for the store
    };
    struct Reminder
    {
        std::string message, confirm;
        int delaySeconds = 0;
    };
    std::string priceOfAll;    // that the store sells; "": it hasn't answered yet
    bool refusesPurchases = false;
    std::vector<Purchase> purchases;
    std::map<std::string, std::string> links;                              // by name
    std::vector<std::pair<std::string, std::string>> finishedPurchases;    // product, receipt
    std::vector<Reminder> reminders;                                       // since the last were cancelled
    bool push = false;
    std::vector<std::string> videos;

    // A missing file empties the text, so only the return value tells it from an empty file.
    bool readFile(const std::string& path, std::string& text) override
    {
        const std::lock_guard guard(files.lock);
        const auto file = files.find(path);
        text = file == files.end() ? "" : file->second;
        return file != files.end();
    }
    // Knows just two outcomes, Sound and Missing. For a path under "data/" the text is left
    // untouched, as readFile isn't reached. The prefix matches the default dataFolder of
    // FakeApplication.
    SaveState readSave(const std::string& path, std::string& text) override
    {
        const bool isSave = !path.starts_with("data/");    // the game's own files are none
        return isSave && readFile(path, text) ? SaveState::Sound : SaveState::Missing;
    }
    bool writeSaveFile(const std::string& path, const std::string& bytes) override
    {
        const std::lock_guard guard(files.lock);
        if (!writesFail)
            files[path] = bytes;
        if (afterWrite)
            afterWrite();
        return !writesFail;
    }
    // One lock spans all the files, so another thread that takes it sees none or all of them. It
    // doesn't call afterWrite.
    bool replaceSaveFiles(const std::string& folder, const std::map<std::string, std::string>& texts) override
    {
        const std::lock_guard guard(files.lock);
        for (const auto& [name, text] : texts)
            if (!writesFail)
                files[joinPath(folder, name)] = text;
        return !writesFail;
    }
    bool fileExists(const std::string& path) override
    {
        const std::lock_guard guard(files.lock);
        return files.contains(path) || folders.contains(path);
    }
    void deleteFile(const std::string& path) override
    {
        const std::lock_guard guard(files.lock);
        files.erase(path);
    }
    bool createDirectory(const std::string& path) override { return folders.insert(path).second || !writesFail; }
    void removeDirectory(const std::string& path) override
    {
        const std::lock_guard guard(files.lock);
        // The added slash keeps neighbours apart: removing "save" takes "save/a" but leaves
        // "save2/a".
        const auto isInside = [&path](const std::string& name) { return name == path || name.starts_with(path + "/"); };
        // std::erase_if works on the underlying map and bypasses the locking erase, hence the
        // guard above.
        std::erase_if(files, [&](const auto& file) { return isInside(file.first); });
        std::erase_if(folders, isInside);
    }
    bool moveDirectory(const std::string& path, const std::string& newPath) override
    {
        const std::lock_guard guard(files.lock);
        // Keys in a map can't be changed, so the files are gathered anew. Moving "save/a" to
        // "save/b" turns "save/a/x" into "save/b" plus "/x"; files elsewhere keep their path.
        FakeFiles::Map moved;
        for (const auto& [file, text] : files)
            moved[file.starts_with(path + "/") ? newPath + file.substr(path.size()) : file] = text;
        files = std::move(moved);
        folders.erase(path);
        return true;
    }
    bool listFiles(const std::string& folder, std::vector<FileEntry>& entries) override
    {
        const std::lock_guard guard(files.lock);
        // By name, so a folder with several files in it appears once, and the entries come out
        // sorted.
        std::map<std::string, bool> found;
        const std::string start = joinPath(folder, "/");
        const auto add = [&](const std::string& path, bool isFolder)
        {
            if (!path.starts_with(start))
                return;
            // With the start "save/", the path "save/a/x" leaves "a/x": the slash at 1 makes it
            // the folder "a". "save/x" has no slash left and is the file "x". An empty rest is the
            // folder itself, and names with a leading dot are left out.
            const std::string rest = path.substr(start.size());
            const std::size_t slash = rest.find('/');
            if (!rest.empty() && !rest.starts_with('.'))
                found[rest.substr(0, slash)] = isFolder || slash != std::string::npos;
        };
        for (const auto& [path, text] : files)
            add(path, false);
        for (const std::string& path : folders)
            add(path, true);

        entries.clear();
        for (const auto& [name, isFolder] : found)
            entries.push_back({name, isFolder});
        // An empty folder is a success only if it is recorded in folders.
        return !found.empty() || folders.contains(folder);
    }

    void openURL(const std::string& url) override { openedUrls.push_back(url); }
    // A name without an entry is returned as its own link.
    std::string getLink(const std::string& name) const override
    {
        const auto link = links.find(name);
        return link == links.end() ? name : link->second;
    }
    std::string getClipboardText() override { return clipboard; }
    void setClipboardText(const std::string& text) override { clipboard = text; }

    bool isProductListEmpty() override { return priceOfAll.empty(); }
    void requestProducts(std::vector<StoreProduct>& products, std::function<void()> ready) override
    {
        for (StoreProduct& product : products)
            product.price = priceOfAll;
        // Called before this method returns, so the caller must be ready for the answer when it
        // asks. An empty price doesn't hold it back.
        ready();
    }
    bool buyProduct(const std::string& storeId, PurchaseCallback result) override
    {
        // A refused purchase drops the callback uncalled; the caller learns of it by the return
        // value alone.
        if (!refusesPurchases)
            purchases.push_back({storeId, std::move(result)});
        return !refusesPurchases;
    }
    void finishPurchase(const std::string& storeId, const std::string& receipt) override
    {
        finishedPurchases.emplace_back(storeId, receipt);
    }
    void scheduleLocalNotification(const std::string& message, const std::string& confirm, int delaySeconds) override
    {
        reminders.push_back({message, confirm, delaySeconds});
    }
    void cancelLocalNotifications() override { reminders.clear(); }
    bool isRemoteNotificationsEnabled() const override { return push; }
    void setRemoteNotificationsEnabled(bool on) override { push = on; }
    // Counts as started, but the delegate never hears from it.
    bool playVideo(const std::string& path, VideoPlaybackDelegate*, bool) override
    {
        videos.push_back(path);
        return true;
    }
};
