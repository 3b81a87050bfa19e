/*
 * Splits a duration into days, hours, minutes and seconds and writes it with localized unit words,
 * choosing the format by the largest unit that isn't zero.
 */
#include "core/FormatTime.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"

#include <algorithm>

std::string formatTime(int64_t seconds, uint32_t color, bool longForm)
{
    seconds = std::max<int64_t>(seconds, 0);
    const int64_t days = seconds / 86400;
    // The remainders leave what the larger unit doesn't hold: 183845 seconds are 2 days, 3 hours,
    // 4 minutes and 5 seconds.
    const int64_t hours = seconds / 3600 % 24;
    const int64_t minutes = seconds / 60 % 60;
    const int64_t rest = seconds % 60;

    const std::string dayWord = localizedText("FORMAT_TIME_DAY");
    const std::string hourWord = localizedText("FORMAT_TIME_HOUR");
    const std::string minuteWord = localizedText("FORMAT_TIME_MINUTE");
    const std::string secondWord = localizedText("FORMAT_TIME_SECOND");

    // Comes first, so the long form changes nothing from one day on.
    if (days > 0)
        return formatString("%d%s %d%s", days, dayWord, hours, hourWord);
    if (hours > 0 && longForm)
        return formatString("%d%s %02d%s %02d%s", hours, hourWord, minutes, minuteWord, rest, secondWord);
    if (hours > 0)
    {
        // Odd seconds get full alpha, even ones none; the alpha passed in is ignored. 0x80FF0000
        // becomes ffff0000 or 00ff0000.
        const uint32_t blinking = (color & 0x00FFFFFF) | (seconds % 2 ? 0xFF000000 : 0);
        const std::string colon = color ? formatString("{{color=%08x}}:{{/color}}", blinking) : ":";
        return formatString("%d%s%s%d%s", hours, hourWord, colon, minutes, minuteWord);
    }
    if (minutes > 0)
        return formatString("%d%s %d%s", minutes, minuteWord, rest, secondWord);
    return formatString("%d%s", rest, secondWord);
}
