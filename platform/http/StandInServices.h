#pragma once

#include "platform/http/HttpRequest.h"

#include <Poco/Pipe.h>
#include <Poco/PipeStream.h>
#include <Poco/Process.h>
#include <Poco/TemporaryFile.h>
#include <csignal>
#include <fstream>
#include <memory>
#include <string>

// For tests: runs the stand-ins of tools/services.
class StandInServices
{
public:
    explicit StandInServices(const Poco::Process::Args& options = {})
    {
        Poco::Process::Args arguments = {"tools/services", "--port", "0", "--file", settingsFile.path()};
        arguments.insert(arguments.end(), options.begin(), options.end());
        Poco::Pipe output;
        server = std::make_unique<Poco::ProcessHandle>(
            Poco::Process::launch("python3", arguments, nullptr, &output, nullptr));
        Poco::PipeInputStream lines(output);
        std::string rest;
        lines >> address;    // the first word of two lines, once it answers
        std::getline(std::getline(lines, rest), rest);
    }
    ~StandInServices()
    {
        kill(server->id(), SIGKILL);
        server->wait();
    }

    const std::string& getSettingsPath() const { return settingsFile.path(); }    // for QUORVANE_SERVICES
    std::string getSettings() const                                               // for setServices
    {
        std::string text;
        std::ifstream file(settingsFile.path());
        std::getline(file, text, '\0');
        return text;
    }
    std::string ask(const std::string& path) const    // "/control/journal"
    {
        ofxHttpResponse response;
        performHttp("GET", address + path, {}, "", 30, response);
        return response.body;
    }
    // The next requests whose address holds the text fail, hang, or come slow, cut or as garbage.
    void makeTrouble(const std::string& on, const std::string& how, int times = 1) const
    {
        ask("/control/trouble?on=" + on + "&how=" + how + "&times=" + std::to_string(times));
    }

private:
    Poco::TemporaryFile settingsFile;
    std::unique_ptr<Poco::ProcessHandle> server;
    std::string address;
};
