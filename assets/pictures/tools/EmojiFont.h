#pragma once

#include "Picture.h"

#include <map>
#include <memory>
#include <string>

struct FT_FaceRec_;
struct hb_font_t;

// The emoji of a font, and beside them what is drawn for this game: "drawn/lava".
class EmojiFont
{
public:
    explicit EmojiFont(const std::string& path);
    ~EmojiFont();

    // Throws std::runtime_error when the font does not draw this text as one picture.
    const Picture& getPicture(const std::string& emoji);

private:
    struct Libraries;
    std::unique_ptr<Libraries> libraries;
    std::map<std::string, Picture> pictures;
};
