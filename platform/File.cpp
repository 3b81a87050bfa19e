/*
 * Wraps a POSIX descriptor so that one owner closes it, and flushes a folder's entries to disk.
 */
#include "platform/File.h"

#include <cerrno>
#include <fcntl.h>
#include <unistd.h>
#include <utility>

File::File(const std::string& path, int flags, mode_t mode) : descriptor(open(path.c_str(), flags | O_CLOEXEC, mode)) {}

File::File(File&& other) noexcept : descriptor(std::exchange(other.descriptor, -1)) {}

File& File::operator=(File&& other) noexcept
{
    // The old descriptor goes to other, whose destructor closes it.
    std::swap(descriptor, other.descriptor);
    return *this;
}

File::~File()
{
    close();
}

bool File::close()
{
    // Taken out first, so a second close does nothing and returns true.
    const int closed = std::exchange(descriptor, -1);
    return closed < 0 || ::close(closed) == 0;
}

bool syncFolder(const std::string& path)
{
    const File folder(path.empty() ? "." : path, O_RDONLY | O_DIRECTORY);
    return folder && (fsync(folder.get()) == 0 || errno == EINVAL);    // not every disk can
}
