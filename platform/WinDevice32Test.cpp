/*
 * Tests the device against shell scripts that take the place of xdg-open and xclip in a folder at
 * the front of PATH. A script leaves what it was asked in a file, and the test runs frames until
 * that file or the client's answer appears, because the work happens on other threads and is
 * reported on the main thread. The login tests play the browser themselves: they take the opened
 * page's address apart and send requests to the return address, forged ones before the true one.
 */
#include "platform/WinDevice32.h"
#include "core/FakeApplication.h"
#include "core/JsonDocument.h"
#include "core/NoMoreThreads.h"
#include "core/TestFolder.h"
#include "core/TestWait.h"
#include "framework/TestWindow.h"
#include "platform/Program.h"
#include "platform/SaveFile.h"
#include "platform/http/HttpRequest.h"

#include <GL/freeglut.h>
#include <GL/glx.h>
#include <Poco/URI.h>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/socket.h>
#undef None    // X11 would take the name from the tests that are compiled together with these

namespace fs = std::filesystem;

namespace
{
// It runs where it lies.
void writeProgram(const std::string& path, const std::string& script)
{
    std::ofstream(path) << "#!/bin/sh\ncd \"${0%/*}\"\n" << script << "\n";
    fs::permissions(path, fs::perms::owner_all);
}

// The system's programs are replaced by scripts that tell what they were asked.
struct WinDevice32Test : testing::Test
{
    WinDevice32Test()
    {
        fs::create_directories(folder);
        setenv("XDG_DATA_HOME", folder.c_str(), 1);
        // The folder stands before the usual path, so the scripts win while setsid, mv and ls are
        // still found.
        setenv("PATH", (folder + ":" + path).c_str(), 1);
        device.emplace(folder);
    }
    ~WinDevice32Test() override
    {
        // The environment belongs to the whole process, and later tests need the real programs.
        setenv("PATH", path.c_str(), 1);
        unsetenv("XDG_DATA_HOME");
    }

    // Runs frames until there is something to see.
    template <class Value> static Value waitFor(std::function<Value()> look)
    {
        // An empty value counts as "not yet", so this can't be used to wait for an empty string or
        // a zero.
        Value value{};
        EXPECT_TRUE(waitUntil([&] { return (value = look()) != Value{}; }));
        return value;
    }

    // Read before the constructor's body changes PATH, and needed again by the destructor.
    const std::string path = std::getenv("PATH");
    const TestFolder ownFolder;
    const std::string& folder = ownFolder.path();
    FakeApplication application;
    // Optional, so that it can be made after the environment is set and not along with the other
    // members.
    std::optional<WinDevice32> device;
};

// Notes the latest call as a word. A test clears the answer before the next login, or waitFor
// would return at once with the old one.
struct Client : LoginClient
{
    void onLoginForgotten() override { answer = "forgotten"; }
    void onLoginImpossible() override { answer = "impossible"; }
    void onAuthorized() override { answer = "authorized"; }
    void onAuthorizationFailed() override { answer = "failed"; }
    JsonDocument& getLoginState() override { return state; }
    JsonDocument state;
    std::string answer;
};
}

TEST_F(WinDevice32Test, onlyWebAddressesAndMailsReachTheSystem)
{
    // Writes the number of arguments and then each of them, all followed by "|", so a leading "1|"
    // shows that the address arrived in one piece. The file gets its final name when it is
    // complete, so that the test can't read half of it.
    writeProgram(folder + "/xdg-open", "printf '%s|' \"$#\" \"$@\" >>opened.new; mv opened.new opened");
    const auto opened = [this]
    {
        std::string text;
        if (readWholeFile(folder + "/opened", text))
            fs::remove(folder + "/opened");
        return text;
    };

    // Neither a path nor a file address may leave a trace: the text expected below is that of the
    // third address alone.
    device->openURL("/usr/bin/xcalc");
    device->openURL("file:///etc/passwd");
    device->openURL("https://quorv.test/?q=a b;touch $(x)&c=\"d\"");
    EXPECT_EQ(waitFor<std::string>(opened), "1|https://quorv.test/?q=a%20b;touch%20$(x)&c=%22d%22|");

    device->sendMail("ann@quorv.test", "Tom & Ann", "a=b\n?");
    EXPECT_EQ(waitFor<std::string>(opened), "1|mailto:ann%40quorv.test?subject=Tom%20%26%20Ann&body=a%3Db%0A%3F|");
}

TEST_F(WinDevice32Test, theGameIsThereAgainWhereThereIsNoBrowser)
{
    openTestWindow(200, 150);
    Display* const display = glXGetCurrentDisplay();
    const Window window = glXGetCurrentDrawable();
    // Stands in for the minimising, so that the window can be seen to come back.
    XUnmapWindow(display, window);    // there is nobody who minimises it
    writeProgram(folder + "/xdg-open", "exit 3");
    device->openURL("https://quorv.test/");
    const auto isShown = [&]
    {
        // The window's restoring and the events that follow are handled as the loop turns, so each
        // look turns it once.
        glutMainLoopEvent();
        XWindowAttributes state;
        return XGetWindowAttributes(display, window, &state) && state.map_state != IsUnmapped;
    };
    EXPECT_TRUE(waitUntil(isShown));
}

TEST_F(WinDevice32Test, otherProgramsGetNoneOfOurConnections)
{
    const int connection = socket(AF_INET, SOCK_STREAM, 0);
    // The link of a socket reads like "socket:[4711]" with a number of its own, so it can be
    // searched for in the listing of another process.
    const std::string name = fs::read_symlink("/proc/self/fd/" + std::to_string(connection));
    Program lister({"ls", "-l", "/proc/self/fd"}, Program::Pipe::FromOutput);
    const std::string files = lister.readAll();
    close(connection);
    // Makes sure that there is a listing at all; in an empty text the next check would find
    // nothing wrong.
    EXPECT_NE(files.find("1 -> "), std::string::npos);
    EXPECT_EQ(files.find(name), std::string::npos) << files;
}

TEST_F(WinDevice32Test, theClipboardIsKeptWhereThereIsNone)
{
    // The third argument tells the direction: "-in" stores the text in a file, anything else
    // prints it.
    writeProgram(folder + "/xclip", "case $3 in -in) cat >board;; *) cat board;; esac");
    device->setClipboardText("Zoë\n");
    EXPECT_EQ(device->getClipboardText(), "Zoë\n");
    std::ofstream(folder + "/board") << "from elsewhere";
    EXPECT_EQ(device->getClipboardText(), "from elsewhere");

    writeProgram(folder + "/xclip", "exit 1");
    // More than the 64 KiB that a pipe usually holds on Linux, so the text can't just vanish into
    // the pipe of a program that ends without reading. The device has to give back its own copy.
    device->setClipboardText(std::string(200'000, 'x'));    // nobody reads it
    EXPECT_EQ(device->getClipboardText().size(), 200'000u);
}

// The browser goes to the network's page, and from there back to the address that the page was given.
TEST_F(WinDevice32Test, aLoginCountsOnlyForTheBrowserThatComesBackFromIt)
{
    setServices("facebook_login_address https://login.test/dialog\nfacebook_account_id 7");
    writeProgram(folder + "/xdg-open", "printf %s \"$1\" >page.new; mv page.new page");
    const auto openedPage = [this]
    {
        std::string text;
        if (readWholeFile(folder + "/page", text))
            fs::remove(folder + "/page");
        return text;
    };
    const auto visit = [](const std::string& method, const std::string& address, const std::string& body = "")
    {
        ofxHttpResponse response;
        performHttp(method, address, {{"Content-Type", "application/x-www-form-urlencoded"}}, body, 30, response);
        return response.status;
    };

    Client client;
    application.config.setString("social_net_TwitterToken", "t");
    const std::string address = device->openLoginAddress();
    // The address without its query, and so without the state that marks this login.
    const std::string place = address.substr(0, address.find('?'));
    client.state.getOrCreateChild("url", JsonString).setString("https://login.test/?oauth_token=t");
    device->authorizeTwitter(&client);
    EXPECT_EQ(waitFor<std::string>(openedPage), "https://login.test/?oauth_token=t");
    // The first visitor has a wrong state, the second the right state but another token. Both get
    // 404 and the wait goes on, so that the third, with both right, still counts.
    EXPECT_EQ(visit("GET", place + "?state=0&oauth_token=t&oauth_verifier=forged"), 404);
    EXPECT_EQ(visit("GET", address + "&oauth_token=another&oauth_verifier=forged"), 404);
    EXPECT_EQ(visit("GET", address + "&oauth_token=t&oauth_verifier=verified"), 200);
    EXPECT_EQ(waitFor<std::string>([&] { return client.answer; }), "authorized");
    EXPECT_EQ(client.state.child("oauth_verifier").asString(), "verified");

    client.answer.clear();
    device->authorizeFacebook(&client);
    // Poco decodes the parameters, so the return address can be visited as it stands.
    const Poco::URI page(waitFor<std::string>(openedPage));
    const std::map<std::string, std::string> parameters = [&]
    {
        const auto list = page.getQueryParameters();
        return std::map<std::string, std::string>(list.begin(), list.end());
    }();
    EXPECT_EQ(parameters.at("client_id"), "7");
    const std::string back = parameters.at("redirect_uri"), state = "state=" + parameters.at("state");
    EXPECT_EQ(visit("GET", back), 200);    // a page that passes on what stands behind the "#"
    // A token sent with the wrong state must not end the login, which the true one below still has
    // to complete.
    EXPECT_EQ(visit("POST", back, "access_token=forged&state=0"), 404);
    EXPECT_EQ(visit("POST", back, "access_token=verified&" + state), 200);
    EXPECT_EQ(waitFor<std::string>([&] { return client.answer; }), "authorized");
    EXPECT_EQ(application.config.getString("social_net_FaceBookToken"), "verified");

    client.answer.clear();
    device->authorizeFacebook(&client);
    const Poco::URI refused(waitFor<std::string>(openedPage));
    const auto list = refused.getQueryParameters();
    const std::map<std::string, std::string> again(list.begin(), list.end());
    // A refusal has to carry the right state too. It reaches the client as "failed", unlike a
    // login that is merely forgotten.
    EXPECT_EQ(visit("GET", again.at("redirect_uri") + "?error=access_denied&state=" + again.at("state")), 200);
    EXPECT_EQ(waitFor<std::string>([&] { return client.answer; }), "failed");
}

TEST_F(WinDevice32Test, aLoginThatNobodyComesBackFromIsNoRefusal)
{
    BrowserLogin login;
    std::string heard;
    // The short time limit lets the wait run out within the test. No value at all means that
    // nobody came; a refusal would be an empty value.
    EXPECT_TRUE(login.wait(
        "access_token", {}, [&](const std::optional<std::string>& value) { heard = value ? "refused" : "nobody"; },
        std::chrono::milliseconds(20)));
    EXPECT_EQ(waitFor<std::string>([&] { return heard; }), "nobody");
}

TEST_F(WinDevice32Test, aLoginWhosePageCannotOpenEndsAtOnce)
{
    setServices("facebook_login_address https://login.test/dialog\nfacebook_account_id 7");
    Client client;
    {
        // Lives in a block of its own, because the second login below needs a thread to run
        // xdg-open.
        const NoMoreThreads busy;
        device->authorizeFacebook(&client);
        EXPECT_EQ(waitFor<std::string>([&] { return client.answer; }), "impossible");
    }
    client.answer.clear();
    // Now the wait can begin and it is the browser that fails, so the same answer comes by the
    // other way, through the status of the script.
    writeProgram(folder + "/xdg-open", "exit 2");    // the shell can't start the browser
    device->authorizeFacebook(&client);
    EXPECT_EQ(waitFor<std::string>([&] { return client.answer; }), "impossible");
}

TEST_F(WinDevice32Test, theClipboardIsKeptWhenNoFileCanBeOpened)
{
    writeProgram(folder + "/xclip", "echo elsewhere");
    device->setClipboardText("Ada");
    EXPECT_EQ(device->getClipboardText(), "elsewhere\n");
    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    // With a limit of zero no further file or pipe can be opened, so xclip can't be reached and
    // the device falls back on its own copy. The hard limit stays as it was, or the usual one
    // could not be set again.
    const rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    device->setClipboardText("Zoë");
    EXPECT_EQ(device->getClipboardText(), "Zoë");
    setrlimit(RLIMIT_NOFILE, &usual);
    // Once files can be opened, the system's clipboard counts again and not the copy.
    EXPECT_EQ(device->getClipboardText(), "elsewhere\n");
}
