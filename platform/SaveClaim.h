#pragma once

#include "platform/File.h"

#include <string>

// Keeps other games away from a folder of saves until this one ends, however it ends.
class SaveClaim
{
public:
    bool take(const std::string& folder);    // false while another game has it
    void renew();                            // after somebody has deleted what is in the folder

private:
    bool lockFile();

    std::string path;
    File name;    // known to this machine alone, but nobody can delete it
    File file;    // also seen by other machines that share the disk
};
