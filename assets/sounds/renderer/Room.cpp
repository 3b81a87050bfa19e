#include "Room.h"

#include <array>

namespace
{
constexpr size_t lineCount = 16;

// Lengths without a common factor, so that the walls never ring on a pitch of their own.
constexpr std::array<size_t, lineCount> lengths = {1021, 1187, 1361, 1531, 1709, 1879, 2063, 2243,
                                                   2423, 2609, 2791, 2969, 3163, 3347, 3529, 3719};

// Spreads each line's sound evenly over all lines without loss.
void scatter(std::array<float, lineCount>& lines)
{
    for (size_t width = 1; width < lineCount; width *= 2)
        for (size_t i = 0; i < lineCount; ++i)
            if (!(i & width))
            {
                const float a = lines[i], b = lines[i + width];
                lines[i] = a + b;
                lines[i + width] = a - b;
            }
    for (float& line : lines)
        line *= 0.25f;
}
}

void addEcho(Clip& clip, const Room& room)
{
    if (room.share <= 0)
        return;

    clip.resize(clip.size() + static_cast<size_t>(room.seconds * sampleRate));
    std::array<std::vector<float>, lineCount> lines;
    std::array<float, lineCount> keep, dull{};
    for (size_t i = 0; i < lineCount; ++i)
    {
        lines[i].resize(lengths[i]);
        keep[i] = static_cast<float>(toGain(-60.0 * lengths[i] / (room.seconds * sampleRate)));
    }

    const float share = static_cast<float>(room.share);
    std::array<float, lineCount> heard;
    std::array<size_t, lineCount> at{};
    for (size_t t = 0; t < clip.size(); ++t)
    {
        float left = 0, right = 0;
        for (size_t i = 0; i < lineCount; ++i)
        {
            // Wood and curtains swallow the high notes first.
            dull[i] += 0.45f * (lines[i][at[i]] - dull[i]);
            heard[i] = dull[i] * keep[i];
            (i % 2 ? right : left) += i % 4 < 2 ? heard[i] : -heard[i];
        }
        scatter(heard);
        for (size_t i = 0; i < lineCount; ++i)
        {
            lines[i][at[i]] = heard[i] + (i % 2 ? clip.right[t] : clip.left[t]) * 0.6f;
            at[i] = at[i] + 1 < lengths[i] ? at[i] + 1 : 0;
        }
        clip.left[t] += share * left;
        clip.right[t] += share * right;
    }
}
