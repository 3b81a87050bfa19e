/*
 * Starts another program with an optional pipe to its input or from its output, and waits for it
 * to end. The constructor spawns the process and wraps our end of the pipe in a stream for write
 * and readAll; finish, which the destructor also calls, closes that before it collects the exit
 * status.
 */
#include "platform/Program.h"

#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
// The game ignores broken pipes (see SteamDevice), other programs expect to be told.
pid_t spawn(const std::vector<std::string>& command, int input, int output)
{
    std::vector<char*> arguments;
    // The pointers lead into command, which must hold at least the program's name.
    for (const std::string& argument : command)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    // The new process does these in order: the copies to 0 and 1 are made before everything from 3
    // up is closed.
    posix_spawn_file_actions_adddup2(&files, input, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, output, STDOUT_FILENO);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);    // connections and saves are our own

    posix_spawnattr_t attributes;
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setsigdefault(&attributes, &signals);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGDEF);

    pid_t process = -1;
    if (posix_spawnp(&process, arguments[0], &files, &attributes, arguments.data(), environ) != 0)
        process = -1;
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    return process;
}
}

Program::Program(const std::vector<std::string>& command, Pipe pipe)
{
    int ends[2] = {-1, -1};    // to read from, to write to
    if (pipe != Pipe::None && pipe2(ends, O_CLOEXEC) != 0)
        return;

    const int nothing = open("/dev/null", O_RDWR | O_CLOEXEC);
    process = spawn(command, pipe == Pipe::ToInput ? ends[0] : nothing, pipe == Pipe::FromOutput ? ends[1] : nothing);
    close(nothing);
    if (pipe == Pipe::None)
        return;

    const bool weWrite = pipe == Pipe::ToInput;
    // While our copy of the program's end is open, reading would never meet the end of its output.
    close(ends[weWrite ? 0 : 1]);
    stream = fdopen(ends[weWrite ? 1 : 0], weWrite ? "w" : "r");
}

Program::~Program()
{
    finish();
}

void Program::write(const std::string& input)
{
    if (stream)
        std::fwrite(input.data(), 1, input.size(), stream);
}

std::string Program::readAll()
{
    std::string text;
    char block[4096];
    while (const std::size_t count = stream ? std::fread(block, 1, sizeof block, stream) : 0)
        text.append(block, count);
    return text;
}

bool Program::finish()
{
    // Closing flushes what was written and shows the program the end of its input; waiting first
    // could last forever.
    if (stream)
        std::fclose(stream);
    stream = nullptr;
    // A second call finds process at -1 and returns false, whatever the first one returned.
    if (process < 0)
        return false;

    int status = 0;
    while (waitpid(process, &status, 0) < 0 && errno == EINTR)
        ;
    process = -1;
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}
