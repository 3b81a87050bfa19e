/*
 * Runs a helper program that shows a login page, reads the addresses it prints on a detached
 * thread, and hands the text behind the marker to the main thread. The game's window is minimized
 * first and restored before done is called.
 */
#include "platform/LoginWindow.h"

#include "core/MainThread.h"
#include "framework/AppGlutWindow.h"
#include "platform/Program.h"
#include "platform/http/HttpAddress.h"

#include <filesystem>
#include <thread>

namespace
{
std::string windowProgram()
{
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).replace_filename("login_window").string();
}

// The program prints every address that the page is sent to, and ends with the one that holds the marker.
std::string watchAddresses(const std::string& title, const std::string& page, const std::string& marker)
{
    if (!parseHttpAddress(page))
        return "";    // this build has no such network

    Program window({windowProgram(), title, page, marker}, Program::Pipe::FromOutput);
    for (std::string address; window.readLine(address);)
    {
        const std::size_t found = address.find(marker);
        // With the marker "token=", "#token=abc&x=1" gives "abc"; without a "&" or "#" behind it
        // the count overshoots and substr stops at the end. Returning destroys window, which
        // closes the pipe and waits for the program.
        if (found != std::string::npos)
            return address.substr(found + marker.size(), address.find_first_of("&#", found) - found - marker.size());
    }
    return "";
}
}

void openLoginWindow(const std::string& title, const std::string& page, const std::string& marker,
                     std::function<void(const std::string& found)> done)
{
    if (AppGlutWindow::instance())
        AppGlutWindow::instance()->minimize();

    // Captures copies, because openLoginWindow doesn't wait for the thread.
    const auto wait = [=]
    {
        const std::string found = watchAddresses(title, page, marker);
        runOnMainThread(
            [=]
            {
                if (AppGlutWindow::instance())
                    AppGlutWindow::instance()->restore();
                done(found);
            });
    };
    std::thread(wait).detach();
}
