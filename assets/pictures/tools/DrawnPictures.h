#pragma once

#include "Picture.h"

// What a tool draws beside its description. The names of all go to a list in the working folder, so that the next run
// of the same name takes away what has lost its line in the texts.
void saveDrawnPicture(const Picture& picture, const std::string& path);
void removeFormerPictures(const std::string& runName);    // once all are saved
