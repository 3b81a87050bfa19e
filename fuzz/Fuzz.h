#pragma once

#include <cstdint>
#include <cstdlib>
#include <string>

// Each program defines this function and calls `require` for what must hold whatever the text.
void readText(const std::string& text);

inline void require(bool holds)
{
    if (!holds)
        std::abort();
}

extern "C" inline __attribute__((used)) int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size)
{
    readText(std::string(reinterpret_cast<const char*>(bytes), size));
    return 0;
}
