#include "EmojiFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ft.h>
#include <stdexcept>

struct EmojiFont::Libraries
{
    ~Libraries()
    {
        hb_font_destroy(shaper);
        FT_Done_Face(face);
        FT_Done_FreeType(freetype);
    }

    FT_Library freetype = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
};

EmojiFont::EmojiFont(const std::string& path) : libraries(std::make_unique<Libraries>())
{
    FT_Init_FreeType(&libraries->freetype);
    if (FT_New_Face(libraries->freetype, path.c_str(), 0, &libraries->face) != 0 ||
        !FT_HAS_FIXED_SIZES(libraries->face) || FT_Select_Size(libraries->face, 0) != 0)
        throw std::runtime_error(path + ": not a font of colour bitmaps");
    libraries->shaper = hb_ft_font_create(libraries->face, nullptr);
}

EmojiFont::~EmojiFont() = default;

const Picture& EmojiFont::getPicture(const std::string& emoji)
{
    const auto known = pictures.find(emoji);
    if (known != pictures.end())
        return known->second;
    if (const std::string folder = "drawn/"; emoji.starts_with(folder))
        return pictures.emplace(emoji, loadPng(DRAWN_GLYPHS "/" + emoji.substr(folder.size()) + ".png")).first->second;

    // Several characters may stand for one picture: a farmer is a person, a joiner and a sheaf.
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_add_utf8(buffer.get(), emoji.data(), int(emoji.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(libraries->shaper, buffer.get(), nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
    if (count != 1 || glyphs[0].codepoint == 0 ||
        FT_Load_Glyph(libraries->face, glyphs[0].codepoint, FT_LOAD_COLOR) != 0 ||
        libraries->face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || libraries->face->glyph->bitmap.width == 0)
        throw std::runtime_error("the emoji font has no picture for \"" + emoji + "\"");

    const FT_Bitmap& bitmap = libraries->face->glyph->bitmap;
    Picture picture(bitmap.width, bitmap.rows);
    for (int y = 0; y < picture.height; ++y)
    {
        const unsigned char* bytes = bitmap.buffer + y * bitmap.pitch;
        for (int x = 0; x < picture.width; ++x, bytes += 4)
            picture.at(x, y) = Pixel{float(bytes[2]), float(bytes[1]), float(bytes[0]), float(bytes[3])} * (1 / 255.0f);
    }
    return pictures.emplace(emoji, std::move(picture)).first->second;
}
