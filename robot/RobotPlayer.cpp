#include "robot/RobotPlayer.h"

#include "app/ScreenReport.h"
#include "core/TestFolder.h"
#include "platform/SteamDevice.h"

#include <FreeImage.h>
#include <Poco/Pipe.h>
#include <Poco/PipeStream.h>
#include <Poco/Process.h>
#include <Poco/StreamCopier.h>
#include <Poco/StringTokenizer.h>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <random>
#include <sstream>
#include <stdexcept>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#define BOOL BoolOfX    // FreeImage has one of its own
#include <X11/Xlib.h>
#include <X11/Xutil.h>

using Poco::Process;
using Clock = std::chrono::steady_clock;

static const std::string reportStart = "verbose: screen ";

struct RobotPlayer::Run
{
    TestFolder home;
    std::string displayName;
    std::optional<Poco::ProcessHandle> screen, game;
    Display* display = nullptr;
    Clock::time_point start;
    std::optional<int> exitCode;

    Poco::Pipe messages;
    std::thread reader;
    mutable std::mutex lock;
    std::string log;
    std::string sight;    // the latest report of what is on the screen
    int inputs = 0;       // what the robot has done since the start of the game

    void startScreen(int width, int height, bool hasOpenGl);
    void endScreen();
    void startGame();
    void control(const Process::Args& arguments) const;
    bool hasEnded();
    long readStatus(const std::string& entry) const;
    std::string describeEnd() const;    // "" unless it was a crash
};

namespace
{
struct ImageDeleter
{
    void operator()(XImage* image) const { XDestroyImage(image); }
};
using ScreenImage = std::unique_ptr<XImage, ImageDeleter>;

ScreenImage readScreen(Display* display, int x, int y, int width, int height)
{
    return ScreenImage(XGetImage(display, DefaultRootWindow(display), x, y, width, height, AllPlanes, ZPixmap));
}
}

// Many robots may start at once, so each looks for its screen in a place of its own.
void RobotPlayer::Run::startScreen(int width, int height, bool hasOpenGl)
{
    std::ostringstream size;
    size << width << 'x' << height << "x24";
    std::random_device random;
    for (int attempt = 0; attempt < 10 && !display; ++attempt)
    {
        displayName = ":" + std::to_string(std::uniform_int_distribution(1000, 50000)(random));
        Poco::Pipe greeting;
        screen = Process::launch("Xvfb",
                                 {displayName, "-displayfd", "1", "-screen", "0", size.str(), "-nolisten", "tcp",
                                  hasOpenGl ? "+extension" : "-extension", "GLX"},
                                 nullptr, &greeting, nullptr);
        Poco::PipeInputStream output(greeting);
        std::string number;
        if (std::getline(output, number))    // it is ready; nothing when the place is taken
            display = XOpenDisplay(displayName.c_str());
        if (!display)
            endScreen();
    }
    if (!display)
        throw std::runtime_error("There is no screen for the game");
}

void RobotPlayer::Run::endScreen()
{
    if (display)
        XCloseDisplay(display);
    kill(screen->id(), SIGTERM);
    screen->wait();
}

void RobotPlayer::Run::startGame()
{
    const Process::Env environment = {{"DISPLAY", displayName},       {"HOME", home.path()},
                                      {"XDG_DATA_HOME", home.path()}, {"LIBGL_ALWAYS_SOFTWARE", "1"},
                                      {"ALSOFT_DRIVERS", "null"},     {"QUORVANE_VERBOSE", "1"}};
    std::signal(SIGXFSZ, SIG_IGN);    // the game takes this over, and hears of a full disk as of any other
    const rlimit unlimited = {RLIM_INFINITY, RLIM_INFINITY};
    setrlimit(RLIMIT_CORE, &unlimited);    // and leaves its memory in its home when it crashes
    sight.clear();
    inputs = 0;
    start = Clock::now();
    game = Process::launch(PROGRAM, {}, home.path(), nullptr, nullptr, &messages, environment);
    reader = std::thread(
        [this]
        {
            Poco::PipeInputStream output(messages);
            for (std::string line; std::getline(output, line);)
            {
                const std::lock_guard guard(lock);
                if (line.starts_with(reportStart))
                    sight = line.substr(reportStart.size());
                else if (!line.starts_with("verbose: "))
                    log += line + "\n";
            }
        });
}

void RobotPlayer::Run::control(const Process::Args& arguments) const
{
    Process::launch("xdotool", arguments, nullptr, nullptr, nullptr, {{"DISPLAY", displayName}}).wait();
}

bool RobotPlayer::Run::hasEnded()
{
    int status = 0;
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
    Poco::StreamCopier::copyToString(stream, text);
    debugger.wait();
    return text;
}

std::string RobotPlayer::Run::describeEnd() const
{
    const int signal = exitCode.value_or(0) - 128;
    if (signal <= 0 || signal == SIGKILL || signal == SIGTERM)    // the robot's own
        return "";
    std::string text = std::string("The game has crashed: ") + strsignal(signal) + "\n";
    for (const auto& entry : std::filesystem::directory_iterator(home.path()))
        if (entry.path().filename().string().starts_with("core"))
            text += readThreads({PROGRAM, entry.path().string()});
    return text;
}

RobotPlayer::RobotPlayer(int screenWidth, int screenHeight, bool hasOpenGl) : run(new Run)
{
    run->startScreen(screenWidth, screenHeight, hasOpenGl);
    run->startGame();
}

RobotPlayer::~RobotPlayer()
{
    if (!run->hasEnded())
        kill(run->game->id(), SIGKILL);
    waitForEnd();
    run->endScreen();
}

bool RobotPlayer::waitUntil(const std::function<bool()>& condition, Seconds limit) const
{
    const auto end = Clock::now() + limit;
    while (!condition())
    {
        if (Clock::now() > end)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

bool RobotPlayer::waitForFirstScreen() const
{
    return waitUntil([this] { return run->hasEnded() || getLog().find("ready after") != std::string::npos; }) &&
           !run->hasEnded();
}

std::optional<int> RobotPlayer::waitForEnd(Seconds limit) const
{
    if (waitUntil([this] { return run->hasEnded(); }, limit) && run->reader.joinable())
    {
        run->reader.join();    // the log is complete
        run->log += run->describeEnd();
    }
    return run->exitCode;
}

void RobotPlayer::end(int signal)
{
    kill(run->game->id(), signal);
    waitForEnd();
}

void RobotPlayer::fillDisk(bool full)
{
    rlimit limit{};
    prlimit(run->game->id(), RLIMIT_FSIZE, nullptr, &limit);
    limit.rlim_cur = full ? 0 : limit.rlim_max;
    prlimit(run->game->id(), RLIMIT_FSIZE, &limit, nullptr);
}

// The game's own files, as it reads and writes them.
static SteamDevice openSaves(const std::string& home)
{
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    return SteamDevice(std::filesystem::path(PROGRAM).parent_path() / "data");
}

std::string RobotPlayer::readSave(const std::string& path) const
{
    SteamDevice device = openSaves(run->home.path());
    std::string text;
    device.readSaveFile(device.getSaveRoot() + "/" + path, text);
    return text;
}

void RobotPlayer::writeSave(const std::string& path, const std::string& text) const
{
    SteamDevice device = openSaves(run->home.path());
    device.writeSaveFile(device.getSaveRoot() + "/" + path, text);
}

void RobotPlayer::startAgain()
{
    waitForEnd();
    run->log.clear();
    run->messages = Poco::Pipe();
    run->exitCode.reset();
    run->startGame();
}

std::string RobotPlayer::getLog() const
{
    const std::lock_guard guard(run->lock);
    return run->log;
}

std::string RobotPlayer::getHome() const
{
    return run->home.path();
}

void RobotPlayer::coverScreen()
{
    const int screen = DefaultScreen(run->display);
    XSetWindowAttributes attributes = {};
    attributes.override_redirect = True;
    const Window cover = XCreateWindow(run->display, DefaultRootWindow(run->display), 0, 0,
                                       DisplayWidth(run->display, screen), DisplayHeight(run->display, screen), 0,
                                       CopyFromParent, InputOutput, nullptr, CWOverrideRedirect, &attributes);
    XMapRaised(run->display, cover);
    XSync(run->display, False);
}

void RobotPlayer::press(const std::string& key)
{
    run->control({"key", "--delay", "0", key});    // held for a moment too long, it would type more than once
    ++run->inputs;
}

// What the game reports of its screen

std::vector<std::string> RobotPlayer::look() const
{
    const std::lock_guard guard(run->lock);
    const Poco::StringTokenizer parts(run->sight, "\t");
    std::vector<std::string> seen(parts.begin(), parts.end());
    const std::string inputs = std::to_string(run->inputs) + " ";
    if (seen.empty() || !seen[0].starts_with(inputs))
        return {};
    seen[0].erase(0, inputs.size());
    return seen;
}

std::optional<RobotPlayer::Place> RobotPlayer::find(const std::string& item) const
{
    for (const std::string& seen : look())
    {
        const Poco::StringTokenizer words(seen, " ");
        if (words.count() == 3 && isNamed(words[0], item))
            return Place{std::stoi(words[1]), std::stoi(words[2])};
    }
    return std::nullopt;
}

void RobotPlayer::waitFor(const std::string& what, const std::function<bool()>& isThere) const
{
    bool found = false;
    waitUntil([&] { return (found = isThere()) || run->hasEnded(); });
    if (found)
        return;
    const std::string threads = run->hasEnded() ? "" : readThreads({"-p", std::to_string(run->game->id())});
    waitForEnd(Seconds(0));
    throw std::runtime_error("There is no " + what + " after " + std::to_string(run->inputs) +
                             " inputs, but this: " + run->sight + "\n" + getLog() + threads);
}

std::string RobotPlayer::getScreen() const
{
    waitFor("rest", [this] { return !look().empty(); });
    return look()[0];
}

bool RobotPlayer::sees(const std::string& item) const
{
    getScreen();
    return find(item).has_value();
}

void RobotPlayer::lookForScreen(const std::string& name) const
{
    waitFor("screen " + name, [&] { return look().size() > 0 && look()[0] == name; });
}

void RobotPlayer::lookFor(const std::string& item) const
{
    waitForPlace(item);
}

RobotPlayer::Place RobotPlayer::waitForPlace(const std::string& item) const
{
    std::optional<Place> place;
    waitFor(item, [&] { return (place = find(item)).has_value(); });
    return *place;
}

std::vector<std::string> RobotPlayer::getItemsIn(const std::string& parent) const
{
    getScreen();
    std::vector<std::string> items;
    const std::string folder = "/" + parent + "/";
    for (const std::string& seen : look())
        if (const size_t place = seen.find(folder); place != std::string::npos)
            items.push_back(seen.substr(place + folder.size(), seen.find(' ', place) - place - folder.size()));
    return items;
}

void RobotPlayer::click(const std::string& item)
{
    const Place place = waitForPlace(item);
    click(place.x, place.y);
}

void RobotPlayer::click(int x, int y)
{
    run->control({"mousemove", std::to_string(x), std::to_string(y), "sleep", "0.05", "mousedown", "1", "sleep", "0.05",
                  "mouseup", "1"});
    ++run->inputs;
}

void RobotPlayer::drag(const std::string& item, const std::string& onto)
{
    const Place from = waitForPlace(item), to = waitForPlace(onto);
    const auto move = [](int x, int y) {
        return Process::Args{"mousemove", std::to_string(x), std::to_string(y), "sleep", "0.05"};
    };
    Process::Args arguments = move(from.x, from.y);
    for (const Process::Args& step : {Process::Args{"mousedown", "1"}, move((from.x + to.x) / 2, (from.y + to.y) / 2),
                                      move(to.x, to.y), Process::Args{"mouseup", "1"}})
        arguments.insert(arguments.end(), step.begin(), step.end());
    run->control(arguments);
    ++run->inputs;
}

void RobotPlayer::scroll(int clicks)
{
    run->control({"click", "--repeat", std::to_string(std::abs(clicks)), "--delay", "50", clicks > 0 ? "4" : "5"});
}

uint32_t RobotPlayer::getColor(int x, int y) const
{
    return XGetPixel(readScreen(run->display, x, y, 1, 1).get(), 0, 0) & 0xFFFFFF;
}

bool RobotPlayer::saveScreenshot(const std::string& path) const
{
    const int screen = DefaultScreen(run->display);
    const ScreenImage image =
        readScreen(run->display, 0, 0, DisplayWidth(run->display, screen), DisplayHeight(run->display, screen));
    FIBITMAP* const full = FreeImage_ConvertFromRawBits(reinterpret_cast<BYTE*>(image->data), image->width,
                                                        image->height, image->bytes_per_line, 32, FI_RGBA_RED_MASK,
                                                        FI_RGBA_GREEN_MASK, FI_RGBA_BLUE_MASK, TRUE);
    FIBITMAP* const picture = FreeImage_ConvertTo24Bits(full);
    const bool saved = FreeImage_Save(FIF_PNG, picture, path.c_str(), PNG_DEFAULT);
    FreeImage_Unload(picture);
    FreeImage_Unload(full);
    return saved;
}

RobotPlayer::Seconds RobotPlayer::getAge() const
{
    return Clock::now() - run->start;
}

long RobotPlayer::Run::readStatus(const std::string& entry) const
{
    std::ifstream status("/proc/" + std::to_string(game->id()) + "/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(entry))
            return std::stol(line.substr(entry.size()));
    return 0;
}

long RobotPlayer::getMemory() const
{
    return run->readStatus("VmRSS:");
}

long RobotPlayer::getPeakMemory() const
{
    return run->readStatus("VmHWM:");
}

void RobotPlayer::forgetPeakMemory()
{
    std::ofstream("/proc/" + std::to_string(run->game->id()) + "/clear_refs") << 5;
}

RobotPlayer::Seconds RobotPlayer::getWork() const
{
    clockid_t clock = 0;
    timespec time = {};
    if (clock_getcpuclockid(run->game->id(), &clock) != 0 || clock_gettime(clock, &time) != 0)
        return Seconds(0);
    return Seconds(time.tv_sec + time.tv_nsec / 1e9);
}
