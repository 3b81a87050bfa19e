// trim_font FONT SMALLER_FONT: leaves only the letters that the game's languages may need, with their kerning and with
// figures as high as capitals. The font keeps what it says about its makers and their licence. It gives up its name, which only the whole font may bear.
#include <fstream>
#include <hb-subset.h>
#include <iostream>
#include <memory>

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
    return {hb_subset_or_fail(font, wanted.get()), hb_face_destroy};
}
}

int main(int count, char** values)
{
    if (count != 3)
        return 1;
    const Blob file(hb_blob_create_from_file(values[1]), hb_blob_destroy);
    const Face font(hb_face_create(file.get(), 0), hb_face_destroy);
    const Face smaller = trim(font.get());
    if (!smaller)
    {
        std::cerr << values[1] << ": not a font\n";
        return 1;
    }
    const Blob result(hb_face_reference_blob(smaller.get()), hb_blob_destroy);
    unsigned length = 0;
    const char* const bytes = hb_blob_get_data(result.get(), &length);
    std::ofstream output(values[2], std::ios::binary);
    return output.write(bytes, length) ? 0 : 1;
}
