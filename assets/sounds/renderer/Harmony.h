#pragma once

#include <string>
#include <vector>

// "C", "F#m7", "Bbmaj9", "G/B"
struct Chord
{
    int bass = 0;              // 0 to 11, C is 0
    std::vector<int> tones;    // the same, root first
};

Chord parseChord(const std::string& symbol);
int parsePitch(const std::string& name);    // "c4" is 60, "f#5", "bb3"

// The chord's notes counted upward: the first one is the lowest that is not below the given pitch.
int chordNote(const Chord& chord, int lowest, int number);
// The same, but the first one is the bass note.
int chordNoteFromBass(const Chord& chord, int lowest, int number);
