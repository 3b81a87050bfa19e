#include "robot/StandInServices.h"

#include "platform/http/HttpRequest.h"

#include <Poco/Pipe.h>
#include <Poco/PipeStream.h>
#include <csignal>
#include <cstdlib>

StandInServices::StandInServices(Mood mood) : usualPath(std::getenv("PATH"))
{
    Poco::Pipe output;
    program = Poco::Process::launch("python3", {"-B", SERVICES, "--port", "0", "--file", settings.path()}, nullptr,
                                    &output, nullptr);
    Poco::PipeInputStream greeting(output);
    std::string start;
    greeting >> address;    // where it answers
    std::getline(greeting, start);
    std::getline(greeting, start);    // how a player would start the game
    setenv("QUORVANE_SERVICES", settings.path().c_str(), 1);
    setenv("PATH", (BROWSER ":" + usualPath).c_str(), 1);
    if (mood == Refusing)
        stop();
}

StandInServices::~StandInServices()
{
    stop();
    unsetenv("QUORVANE_SERVICES");
    setenv("PATH", usualPath.c_str(), 1);
}

void StandInServices::stop()
{
    if (!program)
        return;
    kill(program->id(), SIGTERM);
    program->wait();
    program.reset();
}

std::string StandInServices::ask(const std::string& path) const
{
    ofxHttpResponse reply;
    performHttp("GET", address + path, {}, "", 10, reply);
    return reply.body;
}
