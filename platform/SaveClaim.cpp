#include "platform/SaveClaim.h"

#include "core/Crypto.h"
#include "core/Paths.h"

#include <algorithm>
#include <cerrno>
#include <cstddef>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>
#include <utility>

// Any user of the machine may take a name, but only the player's own game keeps another one away.
static bool isHeldByPlayer(const sockaddr* address, socklen_t size)
{
    const File visitor(socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0));
    ucred holder = {};
    socklen_t length = sizeof holder;
    return connect(visitor.get(), address, size) == 0 &&
           getsockopt(visitor.get(), SOL_SOCKET, SO_PEERCRED, &holder, &length) == 0 && holder.uid == geteuid();
}

bool SaveClaim::take(const std::string& folder)
{
    // A socket's name that starts with a zero lies in no folder, and only one program can have it.
    sockaddr_un address = {AF_UNIX, {}};
    const std::string hash = md5Hex(folder);    // as a name is short
    std::ranges::copy(hash, address.sun_path + 1);
    const socklen_t size = offsetof(sockaddr_un, sun_path) + 1 + hash.size();

    const auto* const place = reinterpret_cast<const sockaddr*>(&address);
    File socket(::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0));
    if (bind(socket.get(), place, size) != 0 && errno == EADDRINUSE && isHeldByPlayer(place, size))
        return false;
    listen(socket.get(), SOMAXCONN);    // so that others learn whose it is
    name = std::move(socket);
    path = joinPath(folder, ".lock");
    return lockFile();
}

void SaveClaim::renew()
{
    if (file && access(path.c_str(), F_OK) != 0)
        lockFile();
}

bool SaveClaim::lockFile()
{
    File opened(path, O_RDWR | O_CREAT | O_NOFOLLOW, 0600);
    if (flock(opened.get(), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)    // not every disk knows locks
        return false;
    file = std::move(opened);
    return true;
}
