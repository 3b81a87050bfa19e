#pragma once

#include <cstdio>
#include <string>
#include <sys/types.h>
#include <vector>

// Another program at work for us. No shell stands between, so its arguments reach it as they are.
class Program
{
public:
    enum class Pipe
    {
        None,
        ToInput,
        FromOutput
    };

    Program(const std::vector<std::string>& command, Pipe pipe);    // starts it
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program();

    void write(const std::string& input);
    std::string readAll();
    bool finish();    // waits for its end; whether it did what it was asked

private:
    std::FILE* stream = nullptr;
    pid_t process = -1;    // -1: never started, or done
};
