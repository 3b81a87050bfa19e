#include "SampledInstruments.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>

extern char** environ;

namespace
{
// A preset of the sound font and how it is softened.
struct Preset
{
    int program;
    double level;          // decibels that bring all presets to one loudness
    int brightness = 0;    // cents by which the low-pass filter moves
    int attack = 0;        // timecents by which the note starts more slowly
    int release = 0;       // and rings on longer
};

const std::map<std::string, Preset> presets = {
    {"felt_piano", {0, 3, -2600, 1200, 1800}},    // a strip of felt between hammers and strings
    {"celesta", {8, 0, -600, 0, 1200}},        {"music_box", {10, 0, -900, 0, 1200}},
    {"marimba", {12, 0, -1200, 0, 0}},         {"cello", {42, -3, -1500, 1200, 1200}},
    {"pizzicato", {45, 0, -900, 0, 1200}},     {"harp", {46, 3, -900, 0, -1200}},
    {"strings", {49, -4, -1800, 1200, -900}},  {"clarinet", {71, -5, -900, 600, 600}},
};

constexpr int ticksPerSecond = 1920;

class MidiTrack
{
public:
    void add(double seconds, std::initializer_list<int> message)
    {
        events.emplace_back(static_cast<int>(seconds * ticksPerSecond), std::string(message.begin(), message.end()));
    }

    void write(const std::string& path)
    {
        std::stable_sort(events.begin(), events.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
        std::string track;
        int now = 0;
        for (const auto& [tick, message] : events)
        {
            appendDelay(track, tick - now);
            track += message;
            now = tick;
        }

        // One track, and 960 ticks for each quarter note of the usual half second.
        std::string file("MThd\0\0\0\6\0\0\0\1\3\300MTrk", 18);
        for (int shift = 24; shift >= 0; shift -= 8)
            file += static_cast<char>(track.size() >> shift);
        std::ofstream(path, std::ios::binary) << file << track;
    }

private:
    static void appendDelay(std::string& track, int ticks)
    {
        for (int shift = 21; shift > 0; shift -= 7)
            if (ticks >> shift)
                track += static_cast<char>((ticks >> shift & 127) | 128);
        track += static_cast<char>(ticks & 127);
    }

    std::vector<std::pair<int, std::string>> events;
};

// Moves one of the sound font's own settings for a whole channel.
void adjust(MidiTrack& track, int channel, int setting, int amount)
{
    const int value = amount / 2 + 8192;    // all settings used here count in steps of two
    const int control = 0xB0 | channel;
    track.add(0, {control, 99, 120});
    track.add(0, {control, 98, setting});
    track.add(0, {control, 38, value & 127});
    track.add(0, {control, 6, value >> 7});
}

void addPart(MidiTrack& track, int channel, const Part& part)
{
    const Preset& preset = presets.at(part.instrument);
    const int control = 0xB0 | channel;
    const double volume = 80 * std::sqrt(toGain(part.level + preset.level));    // its square is what sounds
    track.add(0, {0xC0 | channel, preset.program});
    track.add(0, {control, 7, std::clamp(static_cast<int>(volume), 0, 127)});
    track.add(0, {control, 10, std::clamp(static_cast<int>(64 + 63 * part.pan), 0, 127)});
    adjust(track, channel, 8, preset.brightness);
    adjust(track, channel, 34, preset.attack);
    adjust(track, channel, 38, preset.release);

    std::map<int, double> struckAgain;    // a key has to come up before it can go down once more
    std::vector<Note> notes = part.notes;
    std::stable_sort(notes.begin(), notes.end(), [](const Note& a, const Note& b) { return a.start > b.start; });
    for (const Note& note : notes)
    {
        const int key = static_cast<int>(note.pitch);
        const auto next = struckAgain.find(key);
        const double end = note.start + note.length;
        track.add(next == struckAgain.end() ? end : std::min(end, next->second - 0.01), {0x80 | channel, key, 0});
        struckAgain[key] = note.start;
    }
    for (const Note& note : part.notes)
        track.add(note.start, {0x90 | channel, static_cast<int>(note.pitch),
                               std::clamp(static_cast<int>(note.strength * 127), 1, 127)});
}

void run(std::vector<std::string> command)
{
    std::vector<char*> arguments;
    for (std::string& word : command)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);

    pid_t process;
    int status = 1;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0)
        waitpid(process, &status, 0);
    if (status != 0)
        throw std::runtime_error(command[0] + " failed");
}
}

bool isSampled(const std::string& instrument)
{
    return presets.count(instrument);
}

Clip playSampled(const std::vector<Part>& parts, const std::string& temporaryPath)
{
    MidiTrack track;
    int channel = 0;
    double end = 0;
    for (const Part& part : parts)
    {
        if (channel == 9)    // the drums
            ++channel;
        addPart(track, channel++, part);
        for (const Note& note : part.notes)
            end = std::max(end, note.start + note.length);
    }
    track.add(end + 4, {0xFF, 0x2F, 0});    // what still rings

    const std::string midi = temporaryPath + ".mid", wave = temporaryPath + ".wav";
    track.write(midi);
    run({"fluidsynth", "-n",    "-i",       "-q",
         "-R",         "0",     "-C",       "0",
         "-g",         "0.5",   "-r",       std::to_string(sampleRate),
         "-z",         "64",    "-o",       "synth.dynamic-sample-loading=1",
         "-O",         "float", "-T",       "wav",
         "-F",         wave,    SOUND_FONT, midi});
    const Clip clip = readClip(wave);
    std::filesystem::remove(midi);
    std::filesystem::remove(wave);
    return clip;
}
