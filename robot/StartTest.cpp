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

TEST(Start, makesTheGameAnewOnlyAfterAChange)
{
    std::string output;
    run("folder=$(mktemp -d); cp \"" PROJECT "/play\" \"$folder\"; cd \"$folder\"; mkdir tools\n"
        "cat >tools/setup.sh <<'END'\n"
        "install_packages() { :; }\n"
        "show_step() { :; }\n"
        "build() {\n"
        "    mkdir -p build/release/bin build/assets; touch build/release/.ninja_log\n"
        "    printf '#!/bin/sh\necho plays\n' >build/release/bin/quorvane; chmod +x build/release/bin/quorvane\n"
        "    echo makes; [ ! -e broken ]\n"
        "}\n"
        "END\n"
        "start() { echo \"$1:\"; ./play; }\n"
        "start first | tail -n 2; start later\n"
        "touch -d 2020-01-01 tools/setup.sh; start 'with an older source'\n"
        "rm -r build/assets; start 'without pictures'\n"
        "touch broken; start broken; start 'still broken'\n"
        "rm broken; start mended; start 'and later'; rm -r \"$folder\"",
        output);
    EXPECT_EQ(output, "makes\nplays\n"
                      "later:\nplays\n"
                      "with an older source:\nmakes\nplays\n"
                      "without pictures:\nmakes\nplays\n"
                      "broken:\nmakes\nstill broken:\nmakes\n"
                      "mended:\nmakes\nplays\nand later:\nplays\n");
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
