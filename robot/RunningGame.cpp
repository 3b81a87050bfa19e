/*
 * Runs the game as a child process in a home of its own and watches it from outside. A reader
 * thread sorts what the game writes to standard error into log and sight, both under the lock,
 * while the robot's thread polls with waitUntil(). hasEnded() collects the exit code once, and
 * waitForEnd() then joins the reader and adds a description of a crash. That must be done before
 * startAgain() replaces the pipe and the thread. Memory and processor time come from the system,
 * by process id.
 */
#include "robot/RunningGame.h"

#include "platform/SteamDevice.h"

#include <Poco/PipeStream.h>
#include <Poco/StreamCopier.h>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <sys/wait.h>

using Poco::Process;
using Clock = std::chrono::steady_clock;

static const std::string reportStart = "verbose: screen ";

RunningGame::RunningGame(int screenWidth, int screenHeight, bool hasOpenGl)
    : screen(screenWidth, screenHeight, hasOpenGl)
{
    start();
}

RunningGame::~RunningGame()
{
    if (!hasEnded())
        kill(game->id(), SIGKILL);
    // This joins the reader; destroying a thread that is still joinable would end the whole
    // program.
    waitForEnd();
}

void RunningGame::start()
{
    const Process::Env environment = {{"DISPLAY", screen.getName()},  {"HOME", home.path()},
                                      {"XDG_DATA_HOME", home.path()}, {"LIBGL_ALWAYS_SOFTWARE", "1"},
                                      {"ALSOFT_DRIVERS", "null"},     {"QUORVANE_VERBOSE", "1"}};
    // An ignored signal stays ignored in a launched program. By default SIGXFSZ would kill the
    // game at the first write beyond its limit, where now the write just fails.
    std::signal(SIGXFSZ, SIG_IGN);    // the game takes this over, and hears of a full disk as of any other
    const rlimit unlimited = {RLIM_INFINITY, RLIM_INFINITY};
    setrlimit(RLIMIT_CORE, &unlimited);    // and leaves its memory in its home when it crashes
    // A last report of the earlier game could carry a number that fits again once inputs is back
    // at 0. No reader runs here, so no lock is needed.
    sight.clear();
    inputs = 0;
    startTime = Clock::now();
    // The pipe is for standard error. The game works in its home, where describeCrash() looks for
    // core files.
    game = Process::launch(PROGRAM, {}, home.path(), nullptr, nullptr, &messages, environment);
    reader = std::thread([this] { readMessages(); });
}

void RunningGame::readMessages()
{
    Poco::PipeInputStream output(messages);
    // The loop ends when the game's end of the pipe is closed. Reading without pause also keeps
    // the pipe from filling up, which would block the game.
    for (std::string line; std::getline(output, line);)
    {
        const std::lock_guard guard(lock);
        // "verbose: screen 0 middle" leaves "0 middle" in sight, replacing the report before.
        // Other verbose lines are dropped.
        if (line.starts_with(reportStart))
            sight = line.substr(reportStart.size());
        else if (!line.starts_with("verbose: "))
            log += line + "\n";
    }
}

void RunningGame::startAgain()
{
    // This waits for the end but doesn't bring it about. The reader must be joined before its pipe
    // is replaced, and the crash is added to the log before that is cleared.
    waitForEnd();
    log.clear();
    messages = Poco::Pipe();
    // Otherwise hasEnded() would take the new game for the old one, already ended.
    exitCode.reset();
    start();
}

bool RunningGame::waitUntil(const std::function<bool()>& condition, Seconds limit)
{
    const auto end = Clock::now() + limit;
    // The condition is asked before the clock, so even a limit of 0 asks it once.
    while (!condition())
    {
        if (Clock::now() > end)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

bool RunningGame::waitForFirstScreen()
{
    // A game that ends early stops the wait at once, but counts as a failure even if it was ready
    // before.
    return waitUntil([this] { return hasEnded() || getLog().find("ready after") != std::string::npos; }) && !hasEnded();
}

std::optional<int> RunningGame::waitForEnd(Seconds limit)
{
    // Joining makes the reader no longer joinable, so the crash is described once, however often
    // this is called. Without an end within the limit the result is empty.
    if (waitUntil([this] { return hasEnded(); }, limit) && reader.joinable())
    {
        reader.join();    // the log is complete
        log += describeCrash();
    }
    return exitCode;
}

bool RunningGame::hasEnded()
{
    int status = 0;
    // A process can be collected only once, so a known exit code must keep waitpid from being
    // called again. It returns 0 while the game runs. A signal becomes 128 plus its number, as in
    // a shell: 139 for SIGSEGV, which is 11.
    if (!exitCode && waitpid(game->id(), &status, WNOHANG) != 0)
        exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
    return exitCode.has_value();
}

// What each thread of the game is doing or did at the end, where there is a debugger.
static std::string readThreads(Process::Args arguments)
{
    for (const char* argument : {"-batch", "-nx", "-ex", "backtrace 40", "-ex", "thread apply all backtrace 40"})
        arguments.push_back(argument);
    Poco::Pipe output;
    const Poco::ProcessHandle debugger = Process::launch("gdb", arguments, nullptr, &output, &output);
    Poco::PipeInputStream stream(output);
    std::string text;
    // All output is read before the wait: with a full pipe the debugger couldn't finish.
    Poco::StreamCopier::copyToString(stream, text);
    debugger.wait();
    return text;
}

std::string RunningGame::describeCrash() const
{
    // An exit code of 139 gives signal 11; a normal end with 0 gives -128 and no text.
    const int signal = exitCode.value_or(0) - 128;
    if (signal <= 0 || signal == SIGKILL || signal == SIGTERM)    // the robot's own
        return "";
    std::string text = std::string("The game has crashed: ") + strsignal(signal) + "\n";
    for (const auto& entry : std::filesystem::directory_iterator(home.path()))
        if (entry.path().filename().string().starts_with("core"))
            text += readThreads({PROGRAM, entry.path().string()});
    return text;
}

std::string RunningGame::describeThreads() const
{
    // The debugger halts the game while it looks, and lets it go on when it detaches.
    return readThreads({"-p", std::to_string(game->id())});
}

void RunningGame::end(int signal)
{
    kill(game->id(), signal);
    // The process is collected and its log complete on return, so startAgain() may follow
    // directly.
    waitForEnd();
}

void RunningGame::fillDisk(bool full)
{
    rlimit limit{};
    prlimit(game->id(), RLIMIT_FSIZE, nullptr, &limit);
    // With a limit of 0 no file can take another byte, while the pipe for messages still works.
    // Only the soft limit changes; the hard one stays, so the game can be given its room back
    // without special rights.
    limit.rlim_cur = full ? 0 : limit.rlim_max;
    prlimit(game->id(), RLIMIT_FSIZE, &limit, nullptr);
}

// The game's own files, as it reads and writes them.
static SteamDevice openSaves(const std::string& home)
{
    // This changes the robot's own environment, so it is set anew for each device, before that is
    // made.
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    return SteamDevice(std::filesystem::path(PROGRAM).parent_path() / "data");
}

std::string RunningGame::readSave(const std::string& path) const
{
    SteamDevice device = openSaves(home.path());
    std::string text;
    device.readSaveFile(device.getSaveRoot() + "/" + path, text);
    return text;
}

void RunningGame::writeSave(const std::string& path, const std::string& text) const
{
    SteamDevice device = openSaves(home.path());
    device.writeSaveFile(device.getSaveRoot() + "/" + path, text);
}

std::string RunningGame::getLog() const
{
    // The reader may be appending at this moment, so the text is copied under the lock.
    const std::lock_guard guard(lock);
    return log;
}

std::string RunningGame::getSight() const
{
    const std::lock_guard guard(lock);
    return sight;
}

RunningGame::Seconds RunningGame::getAge() const
{
    return Clock::now() - startTime;
}

long RunningGame::readStatus(const std::string& entry) const
{
    std::ifstream status("/proc/" + std::to_string(game->id()) + "/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(entry))
            return std::stol(line.substr(entry.size()));
    return 0;
}

long RunningGame::getMemory() const
{
    return readStatus("VmRSS:");
}

long RunningGame::getPeakMemory() const
{
    return readStatus("VmHWM:");
}

void RunningGame::forgetPeakMemory()
{
    std::ofstream("/proc/" + std::to_string(game->id()) + "/clear_refs") << 5;
}

RunningGame::Seconds RunningGame::getWork() const
{
    clockid_t clock = 0;
    timespec time = {};
    if (clock_getcpuclockid(game->id(), &clock) != 0 || clock_gettime(clock, &time) != 0)
        return Seconds(0);
    return Seconds(time.tv_sec + time.tv_nsec / 1e9);
}
