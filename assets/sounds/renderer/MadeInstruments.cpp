#include "MadeInstruments.h"

#include <algorithm>
#include <map>
#include <numbers>
#include <random>

namespace
{
constexpr double tau = 2 * std::numbers::pi;

// One of the ways in which a struck body swings.
struct Mode
{
    double ratio;    // to the note's frequency
    double level;
    double seconds;    // until it has faded by 60 decibels, for the middle of the keyboard
};

std::vector<float> strike(const Note& note, const std::vector<Mode>& modes)
{
    const double base = toHertz(note.pitch);
    const double highNotesFadeFaster = std::sqrt(523.0 / base);
    const double damped = toGain(-60 / (0.25 * sampleRate));    // when the note ends, a finger rests on it
    const size_t end = static_cast<size_t>(note.length * sampleRate);
    std::vector<float> samples;
    for (const Mode& mode : modes)
    {
        const double frequency = base * mode.ratio;
        if (frequency > 12000)
            continue;

        const double seconds = mode.seconds * highNotesFadeFaster;
        const double fade = toGain(-60 / (seconds * sampleRate)), turn = tau * frequency / sampleRate;
        const size_t count = static_cast<size_t>(seconds * sampleRate);
        samples.resize(std::max(samples.size(), count));
        double level = note.strength * mode.level;
        for (size_t i = 0; i < count; ++i, level *= i < end ? fade : fade * damped)
            samples[i] += static_cast<float>(level * std::sin(turn * static_cast<double>(i)));
    }

    constexpr size_t touch = sampleRate / 500;    // a fingertip, no hammer
    for (size_t i = 0; i < std::min(touch, samples.size()); ++i)
        samples[i] *= static_cast<float>(i) / touch;
    return samples;
}

// The first two swings lie so close that the glass shimmers.
std::vector<float> playGlass(const Note& note)
{
    return strike(note, {{1, 0.7, 1.6}, {1.0035, 0.3, 1.4}, {2.0, 0.10, 0.9}, {3.01, 0.16, 0.5}, {5.4, 0.05, 0.2}});
}

std::vector<float> playWood(const Note& note)
{
    return strike(note, {{1, 1, 0.32}, {3.93, 0.22, 0.09}, {9.2, 0.05, 0.03}});
}

// A drop of water: a clear tone that slides to its end pitch and is gone.
std::vector<float> playDrop(const Note& note)
{
    std::vector<float> samples(static_cast<size_t>(note.length * sampleRate));
    double phase = 0;
    for (size_t i = 0; i < samples.size(); ++i)
    {
        const double share = static_cast<double>(i) / static_cast<double>(samples.size());
        const double envelope = std::min(1.0, share * 12) * std::pow(1 - share, 2.5);
        phase += tau * toHertz(std::lerp(note.pitch, note.endPitch, std::sqrt(share))) / sampleRate;
        samples[i] = static_cast<float>(note.strength * envelope * (std::sin(phase) + 0.12 * std::sin(2 * phase)));
    }
    return samples;
}

// Noise through a narrow band that glides with the note, swelling and sinking.
std::vector<float> playWind(const Note& note)
{
    std::vector<float> samples(static_cast<size_t>(note.length * sampleRate));
    std::minstd_rand random(static_cast<unsigned>(note.pitch * 100 + note.start * 1000) + 1);
    double low[2] = {}, band[2] = {};
    for (size_t i = 0; i < samples.size(); ++i)
    {
        const double share = static_cast<double>(i) / static_cast<double>(samples.size());
        const double f =
            2 * std::sin(std::numbers::pi * toHertz(std::lerp(note.pitch, note.endPitch, share)) / sampleRate);
        double signal = static_cast<double>(random()) / std::minstd_rand::max() - 0.5;
        for (int pass = 0; pass < 2; ++pass)    // twice, or it hisses
        {
            low[pass] += f * band[pass];
            band[pass] += f * (signal - low[pass] - 0.5 * band[pass]);
            signal = 0.5 * band[pass];
        }
        samples[i] =
            static_cast<float>(4 * note.strength * signal * std::pow(std::sin(std::numbers::pi * std::sqrt(share)), 2));
    }
    return samples;
}

const std::map<std::string, MadeInstrument> instruments = {
    {"glass", playGlass}, {"wood", playWood}, {"drop", playDrop}, {"wind", playWind}};
}

MadeInstrument findMadeInstrument(const std::string& name)
{
    const auto found = instruments.find(name);
    return found == instruments.end() ? nullptr : found->second;
}

void playMade(Clip& clip, const Part& part, const MadeInstrument& instrument)
{
    const double angle = (part.pan + 1) * std::numbers::pi / 4, level = 0.2 * toGain(part.level);
    const float left = static_cast<float>(level * std::cos(angle)), right = static_cast<float>(level * std::sin(angle));
    for (const Note& note : part.notes)
    {
        const std::vector<float> samples = instrument(note);
        const size_t start = static_cast<size_t>(note.start * sampleRate);
        clip.resize(std::max(clip.size(), start + samples.size()));
        for (size_t i = 0; i < samples.size(); ++i)
        {
            clip.left[start + i] += left * samples[i];
            clip.right[start + i] += right * samples[i];
        }
    }
}
