#include "robot/RobotPlayer.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <gtest/gtest.h>
#include <stdexcept>
#include <string>
#include <sys/wait.h>

namespace
{
// Whether that is all the game says before it ends with code 1.
void expectComplaint(const std::string& output, std::optional<int> exitCode, const std::string& missing)
{
    EXPECT_EQ(exitCode, 1);
    EXPECT_NE(output.find(missing), std::string::npos) << output;
    EXPECT_EQ(std::count(output.begin(), output.end(), '\n'), 1) << output;
}

int run(const std::string& command, std::string& output)
{
    FILE* const program = popen(("(" + command + ") 2>&1").c_str(), "r");
    output.resize(4000);
    output.resize(fread(output.data(), 1, output.size(), program));
    return WEXITSTATUS(pclose(program));
}

void expectComplaint(const std::string& command, const std::string& missing)
{
    std::string output;
    const int exitCode = run(command, output);
    expectComplaint(output, exitCode, missing);
}
}

TEST(Start, theGameSaysInOneSentenceWhatItLacks)
{
    expectComplaint("env -u DISPLAY \"" PROGRAM "\"", "graphical display");
    expectComplaint("folder=$(mktemp -d); cp \"" PROGRAM
                    "\" \"$folder/game\"; \"$folder/game\"; code=$?; rm -r \"$folder\"; exit $code",
                    "data folder");

    RobotPlayer player(800, 600, false);
    const std::optional<int> exitCode = player.waitForEnd();
    expectComplaint(player.getLog(), exitCode, "OpenGL");
}

TEST(Start, goesNoFurtherWhenTheInstallationWasCutShort)
{
    std::string output;
    const int exitCode = run("cd \"" PROJECT "\" && bash -c 'dpkg-query() { :; }; sudo() { :; }; env() { :; }\n"
                             ". tools/setup.sh; install_packages play; echo on it goes'",
                             output);
    EXPECT_EQ(exitCode, 1);
    EXPECT_NE(output.find("packages are still missing"), std::string::npos) << output;
    EXPECT_EQ(output.find("on it goes"), std::string::npos);
}

TEST(Robot, namesACrashAtOnce)
{
    RobotPlayer player;
    ASSERT_TRUE(player.waitForFirstScreen());
    player.end(SIGABRT);
    EXPECT_NE(player.getLog().find("Aborted"), std::string::npos) << player.getLog();
    player.press("a");
    const RobotPlayer::Seconds asked = player.getAge();
    EXPECT_THROW(player.getScreen(), std::runtime_error);
    EXPECT_LT(player.getAge() - asked, RobotPlayer::patience / 2);
}
