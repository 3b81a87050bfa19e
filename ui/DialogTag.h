#pragma once

#include <cstdint>

using DialogTag = std::intptr_t;    // what a box is asked with and answers with
