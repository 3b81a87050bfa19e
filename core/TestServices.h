#pragma once

#include "core/Services.h"

#include <string>

// For tests: mana is sold for money, though nobody answers there. With https:// a request would still prepare its
// encryption while the program ends, and crash it now and then.
inline void openBank()
{
    const std::string nobody = "http://127.0.0.1:1";
    setServices("payment_address " + nobody + "\npayment_page_address " + nobody + "\ngame_server_address " + nobody);
}
