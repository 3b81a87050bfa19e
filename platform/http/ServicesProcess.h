/*
 * Runs a Python server as a child process for as long as the object lives and lets tests steer it.
 * The constructor waits for the child's greeting, which holds the address that ask needs, and
 * makeTrouble is such a request too.
 */
#pragma once

#include "core/TestFolder.h"
#include "platform/http/HttpRequest.h"

#include <Poco/Pipe.h>
#include <Poco/PipeStream.h>
#include <Poco/Process.h>
#include <csignal>
#include <fstream>
#include <iterator>
#include <optional>
#include <string>

// For tests: runs the stand-ins for the game's servers.
class ServicesProcess
{
public:
    explicit ServicesProcess(const std::string& source = "tools/services")
    {
        Poco::Pipe output;
        program = Poco::Process::launch("python3", {"-B", source, "--port", "0", "--file", settings}, nullptr, &output,
                                        nullptr);
        Poco::PipeInputStream greeting(output);
        std::string rest;
        greeting >> address;    // where it answers
        // Takes the rest of the first line and then the second, so it waits until the child has
        // written both.
        std::getline(std::getline(greeting, rest), rest);
    }
    ~ServicesProcess() { stop(); }
    ServicesProcess(const ServicesProcess&) = delete;

    std::string getSettings() const    // for setServices
    {
        std::ifstream file(settings);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    std::string ask(const std::string& path) const    // "/control/memory"; see tools/services/frame.py
    {
        ofxHttpResponse reply;
        performHttp("GET", address + path, {}, "", 10, reply);
        return reply.body;
    }
    // The next requests whose address holds the text fail, hang, or come slow, cut or as garbage.
    void makeTrouble(const std::string& on, const std::string& how, int times = 1) const
    {
        ask("/control/trouble?on=" + on + "&how=" + how + "&times=" + std::to_string(times));
    }

protected:
    // May be called more than once: a derived class can stop the server early, and the destructor
    // then finds no program.
    void stop()
    {
        if (!program)
            return;
        kill(program->id(), SIGKILL);
        // Collects the killed child, which would stay behind as a zombie otherwise.
        program->wait();
        program.reset();
    }

    // Must stand before settings, which is built from its path.
    const TestFolder folder;
    const std::string settings = folder.path() + "/services.txt";

private:
    std::optional<Poco::ProcessHandle> program;
    std::string address;
};
