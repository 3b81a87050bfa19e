#pragma once

#include <string>

// The little badge that tells how many new things wait: "1", "2" or "3+". "" for none.
const std::string& getNewCountImage(int count);
