#pragma once

#include <string>

// The secret of children's mode is a number of four digits. The settings keep a salted hash of it.
std::string hashPin(int pin);                    // another one each time
bool isPin(int pin, const std::string& hash);    // also takes the plain number that older versions kept
