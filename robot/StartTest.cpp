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

void expectComplaint(const std::string& command, const std::string& missing)
{
    FILE* const program = popen(("(" + command + ") 2>&1").c_str(), "r");
    std::string output(1000, '\0');
    output.resize(fread(output.data(), 1, output.size(), program));
    const int status = pclose(program);
    expectComplaint(output, WEXITSTATUS(status), missing);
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
