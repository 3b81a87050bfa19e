#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

// Read the number at the start of a text, after white space and a sign. They return how many characters they took:
// none when there is no number, and `value` then stays as it was. A number that is too large gives the largest one.
size_t readInteger(std::string_view text, int64_t& value, int base = 10);
size_t readReal(std::string_view text, double& value);

// Cut toward zero; the nearest integer there is for a number out of range, 0 for none.
int64_t truncateReal(double value);
