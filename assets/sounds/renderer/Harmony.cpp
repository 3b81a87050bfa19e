#include "Harmony.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace
{
const std::map<std::string, std::vector<int>> intervals = {
    {"", {0, 4, 7}},
    {"m", {0, 3, 7}},
    {"5", {0, 7}},
    {"6", {0, 4, 7, 9}},
    {"m6", {0, 3, 7, 9}},
    {"7", {0, 4, 7, 10}},
    {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}},
    {"m7b5", {0, 3, 6, 10}},
    {"add9", {0, 4, 7, 2}},
    {"madd9", {0, 3, 7, 2}},
    {"69", {0, 4, 7, 9, 2}},
    {"9", {0, 4, 7, 10, 2}},
    {"m9", {0, 3, 7, 10, 2}},
    {"maj9", {0, 4, 7, 11, 2}},
    {"sus2", {0, 2, 7}},
    {"sus4", {0, 5, 7}},
    {"7sus4", {0, 5, 7, 10}},
    {"9sus4", {0, 5, 7, 10, 2}},
    {"dim", {0, 3, 6}},
    {"dim7", {0, 3, 6, 9}},
};

// Takes a note's letter and its sharp or flat off the text.
int takeKey(std::string& text)
{
    static const std::map<char, int> letters = {{'c', 0}, {'d', 2}, {'e', 4}, {'f', 5}, {'g', 7}, {'a', 9}, {'b', 11}};
    const auto letter = letters.find(text.empty() ? '\0' : static_cast<char>(text[0] | 0x20));
    if (letter == letters.end())
        throw std::runtime_error("\"" + text + "\" names no note");
    int key = letter->second;
    size_t taken = 1;
    if (text.size() > 1 && (text[1] == '#' || text[1] == 'b'))
        key += text[taken++] == '#' ? 1 : -1;
    text.erase(0, taken);
    return key;
}

int countUp(const Chord& chord, int pitch, int number)
{
    const auto belongs = [&chord](int candidate)
    { return std::find(chord.tones.begin(), chord.tones.end(), candidate % 12) != chord.tones.end(); };
    for (;; ++pitch)
        if (belongs(pitch) && --number == 0)
            return pitch;
}
}

Chord parseChord(const std::string& symbol)
{
    std::string rest = symbol;
    const int root = (takeKey(rest) + 12) % 12;
    Chord chord{root, {}};

    const size_t slash = rest.find('/');
    if (slash != std::string::npos)
    {
        std::string bass = rest.substr(slash + 1);
        chord.bass = (takeKey(bass) + 12) % 12;
        rest.erase(slash);
    }

    const auto kind = intervals.find(rest);
    if (kind == intervals.end())
        throw std::runtime_error("\"" + symbol + "\" is no chord known here");
    for (const int interval : kind->second)
        chord.tones.push_back((root + interval) % 12);
    return chord;
}

int parsePitch(const std::string& name)
{
    std::string octave = name;
    const int key = takeKey(octave);
    if (octave.size() != 1 || octave[0] < '0' || octave[0] > '9')
        throw std::runtime_error("\"" + name + "\" is no note: it needs a letter and an octave, as in c4 or f#5");
    return key + 12 * (octave[0] - '0' + 1);
}

int chordNote(const Chord& chord, int lowest, int number)
{
    return countUp(chord, lowest, number);
}

int chordNoteFromBass(const Chord& chord, int lowest, int number)
{
    const int bass = lowest + (chord.bass - lowest % 12 + 12) % 12;
    return number == 1 ? bass : countUp(chord, bass + 1, number - 1);
}
