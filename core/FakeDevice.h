#pragma once

#include "core/Device.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"

#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

// A device for tests: its files lie in memory, and it remembers what it was asked to open.
class FakeDevice : public Device
{
public:
    FakeDevice() { setInstance(this); }
    ~FakeDevice() override
    {
        if (instance() != this)
            return;
        SaveQueue::instance().finish();
        setInstance(nullptr);
    }

    std::map<std::string, std::string> files;    // data and save files by full path
    std::set<std::string> folders;               // empty ones; those of the files need no entry
    bool writesFail = false;
    std::vector<std::string> openedUrls;
    std::string clipboard;

    bool readFile(const std::string& path, std::string& text) override
    {
        const std::lock_guard guard(lock);
        const auto file = files.find(path);
        text = file == files.end() ? "" : file->second;
        return file != files.end();
    }
    bool readSaveFile(const std::string& path, std::string& text) override { return readFile(path, text); }
    bool writeSaveFile(const std::string& path, const std::string& bytes) override
    {
        const std::lock_guard guard(lock);
        if (!writesFail)
            files[path] = bytes;
        return !writesFail;
    }
    bool fileExists(const std::string& path) override
    {
        const std::lock_guard guard(lock);
        return files.contains(path);
    }
    void deleteFile(const std::string& path) override
    {
        const std::lock_guard guard(lock);
        files.erase(path);
    }
    bool createDirectory(const std::string& path) override { return folders.insert(path).second || !writesFail; }
    void removeDirectory(const std::string& path) override
    {
        const std::lock_guard guard(lock);
        const auto isInside = [&path](const std::string& name) { return name == path || name.starts_with(path + "/"); };
        std::erase_if(files, [&](const auto& file) { return isInside(file.first); });
        std::erase_if(folders, isInside);
    }
    bool listFiles(const std::string& folder, std::vector<FileEntry>& entries) override
    {
        const std::lock_guard guard(lock);
        std::map<std::string, bool> found;
        const std::string start = joinPath(folder, "/");
        const auto add = [&](const std::string& path, bool isFolder)
        {
            if (!path.starts_with(start))
                return;
            const std::string rest = path.substr(start.size());
            const std::size_t slash = rest.find('/');
            if (!rest.starts_with('.'))
                found[rest.substr(0, slash)] = isFolder || slash != std::string::npos;
        };
        for (const auto& [path, text] : files)
            add(path, false);
        for (const std::string& path : folders)
            add(path, true);

        entries.clear();
        for (const auto& [name, isFolder] : found)
            entries.push_back({name, isFolder});
        return !found.empty() || folders.contains(folder);
    }

    void openURL(const std::string& url) override { openedUrls.push_back(url); }
    std::string getClipboardText() override { return clipboard; }
    void setClipboardText(const std::string& text) override { clipboard = text; }

private:
    std::mutex lock;
};
