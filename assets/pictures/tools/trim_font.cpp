// trim_font FONT SMALLER_FONT: leaves only the letters that the game's languages may need, with their kerning and with
// figures as high as capitals. The font keeps what it says about its makers and their licence. It gives up its name,
// which only the whole font may bear.
#include <fstream>
#include <hb-subset.h>
#include <iostream>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace
{
struct Range
{
    hb_codepoint_t first, last;
};

constexpr Range letters[] = {
    {0x20, 0x52F},       // Latin, Greek, Cyrillic
    {0x1E00, 0x1EFF},    // more accents
    {0x2000, 0x22FF},    // dashes, quotes, currencies, arrows
    {0xFB01, 0xFB02},    // fi and fl in one
};

constexpr hb_codepoint_t copyright = 0, licence = 13, licenceAddress = 14;

using Face = std::unique_ptr<hb_face_t, decltype(&hb_face_destroy)>;
using Blob = std::unique_ptr<hb_blob_t, decltype(&hb_blob_destroy)>;

Face trim(hb_face_t* font)
{
    const std::unique_ptr<hb_subset_input_t, decltype(&hb_subset_input_destroy)> wanted(
        hb_subset_input_create_or_fail(), hb_subset_input_destroy);
    for (const auto& [first, last] : letters)
        hb_set_add_range(hb_subset_input_unicode_set(wanted.get()), first, last);

    hb_set_t* const sayings = hb_subset_input_set(wanted.get(), HB_SUBSET_SETS_NAME_ID);
    hb_set_clear(sayings);
    for (const hb_codepoint_t kept : {copyright, licence, licenceAddress})
        hb_set_add(sayings, kept);

    // The game fits letters to the pixels without the font's own hints.
    hb_subset_input_set_flags(wanted.get(), HB_SUBSET_FLAGS_NO_HINTING);
    hb_set_t* const features = hb_subset_input_set(wanted.get(), HB_SUBSET_SETS_LAYOUT_FEATURE_TAG);
    hb_set_clear(features);
    for (const hb_tag_t feature : {HB_TAG('k', 'e', 'r', 'n'), HB_TAG('l', 'n', 'u', 'm')})
        hb_set_add(features, feature);
    const Face trimmed(hb_subset_or_fail(font, wanted.get()), hb_face_destroy);
    const Blob file(hb_face_reference_blob(trimmed.get()), hb_blob_destroy);
    return {hb_face_create(file.get(), 0), hb_face_destroy};
}

using Glyphs = std::map<hb_codepoint_t, hb_codepoint_t>;    // of the letters

// Some fonts have figures like small letters, which make "I9I3" of a year, and high ones for those who ask.
Glyphs getGlyphs(hb_face_t* face)
{
    const std::unique_ptr<hb_font_t, decltype(&hb_font_destroy)> font(hb_font_create(face), hb_font_destroy);
    const std::unique_ptr<hb_set_t, decltype(&hb_set_destroy)> letters(hb_set_create(), hb_set_destroy);
    hb_face_collect_unicodes(face, letters.get());
    Glyphs glyphs;
    for (hb_codepoint_t letter = HB_SET_VALUE_INVALID; hb_set_next(letters.get(), &letter);)
        hb_font_get_nominal_glyph(font.get(), letter, &glyphs[letter]);

    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> figures(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_add_utf8(figures.get(), "0123456789", -1, 0, -1);
    hb_buffer_guess_segment_properties(figures.get());
    const hb_feature_t high = {HB_TAG('l', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
    hb_shape(font.get(), figures.get(), &high, 1);
    for (hb_codepoint_t i = 0; i < 10; ++i)
        glyphs['0' + i] = hb_buffer_get_glyph_infos(figures.get(), nullptr)[i].codepoint;
    return glyphs;
}

void append(std::string& table, std::initializer_list<uint32_t> numbers)
{
    for (const uint32_t number : numbers)
        for (const int shift : {24, 16, 8, 0})
            table += static_cast<char>(number >> shift);
}

// The table "cmap": groups of letters whose glyphs follow one another.
std::string writeGlyphs(const Glyphs& glyphs)
{
    struct Group
    {
        uint32_t first, last, glyph;
    };
    std::vector<Group> groups;
    for (const auto& [letter, glyph] : glyphs)
    {
        if (!groups.empty() && letter == groups.back().last + 1 &&
            glyph == groups.back().glyph + letter - groups.back().first)
            groups.back().last = letter;
        else
            groups.push_back({letter, letter, glyph});
    }

    constexpr uint32_t version0With1Table = 1, allLettersOfUnicode = 3 << 16 | 10, start = 12, format12 = 12 << 16;
    const auto count = static_cast<uint32_t>(groups.size());
    std::string table;
    append(table, {version0With1Table, allLettersOfUnicode, start, format12, 16 + 12 * count, 0, count});
    for (const auto& [first, last, glyph] : groups)
        append(table, {first, last, glyph});
    return table;
}

Face withHighFigures(hb_face_t* font)
{
    constexpr hb_tag_t glyphsOfLetters = HB_TAG('c', 'm', 'a', 'p');
    Face changed(hb_face_builder_create(), hb_face_destroy);
    hb_tag_t tags[64];
    unsigned count = std::size(tags);
    hb_face_get_table_tags(font, 0, &count, tags);
    for (const hb_tag_t tag : std::span(tags, count))
    {
        if (tag == glyphsOfLetters)
            continue;
        const Blob table(hb_face_reference_table(font, tag), hb_blob_destroy);
        hb_face_builder_add_table(changed.get(), tag, table.get());
    }
    const std::string letters = writeGlyphs(getGlyphs(font));
    const Blob table(hb_blob_create(letters.data(), letters.size(), HB_MEMORY_MODE_DUPLICATE, nullptr, nullptr),
                     hb_blob_destroy);
    hb_face_builder_add_table(changed.get(), glyphsOfLetters, table.get());
    return changed;
}
}

int main(int count, char** values)
{
    if (count != 3)
        return 1;
    const Blob file(hb_blob_create_from_file(values[1]), hb_blob_destroy);
    const Face font(hb_face_create(file.get(), 0), hb_face_destroy);
    const Face smaller = trim(font.get());
    if (hb_face_get_glyph_count(smaller.get()) == 0)
    {
        std::cerr << values[1] << ": not a font\n";
        return 1;
    }
    const Blob result(hb_face_reference_blob(withHighFigures(smaller.get()).get()), hb_blob_destroy);
    unsigned length = 0;
    const char* const bytes = hb_blob_get_data(result.get(), &length);
    std::ofstream output(values[2], std::ios::binary);
    output.write(bytes, length);
    output.close();    // some full disks only tell now
    return output ? 0 : 1;
}
