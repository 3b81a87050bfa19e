#pragma once

#include <string>
#include <sys/types.h>

// An open file or folder, which closes itself. False when it couldn't be opened.
class File
{
public:
    File() = default;
    explicit File(int descriptor) : descriptor(descriptor) {}
    File(const std::string& path, int flags, mode_t mode = 0);
    File(File&& other) noexcept;
    File& operator=(File&& other) noexcept;
    ~File();
    explicit operator bool() const { return descriptor >= 0; }
    int get() const { return descriptor; }
    bool close();

private:
    int descriptor = -1;
};

bool syncFolder(const std::string& path);    // a name only counts once its folder is on the disk
