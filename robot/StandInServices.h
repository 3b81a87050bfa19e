#pragma once

#include <Poco/Process.h>
#include <Poco/TemporaryFile.h>
#include <optional>
#include <string>

// Servers on this machine for the games that are started from now on, and a browser that agrees to every login.
class StandInServices
{
public:
    enum Mood
    {
        Answering,
        Refusing    // nobody is there
    };

    explicit StandInServices(Mood mood = Answering);
    ~StandInServices();
    StandInServices(const StandInServices&) = delete;

    std::string ask(const std::string& path) const;    // "/control/memory"; see tools/services/frame.py

private:
    void stop();

    Poco::TemporaryFile settings;
    std::optional<Poco::ProcessHandle> program;
    std::string address, usualPath;
};
