#pragma once

// How keys are told: characters up to 255 and control characters as themselves, special keys as 256 and their number,
// and the letters whose own numbers these take a good way further on.
constexpr int firstSpecialKey = 256;
constexpr int farCharacters = 1 << 21;

namespace Key
{
enum Code : int
{
    CtrlC = 3,
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    CtrlV = 22,
    Escape = 27,
    Delete = 127,
    F1 = firstSpecialKey + 1,    // F2 to F12 follow
    Left = firstSpecialKey + 100,
    Up,
    Right,
    Down,
    PageUp,
    PageDown,
    Home,
    End,
    Insert,
    LeftControl = 769,
    RightControl,
    LeftAlt = 1281,
    RightAlt,
    LeftShift = 2305,
    RightShift
};
}

constexpr int toKeyCode(char32_t character)
{
    return character < firstSpecialKey ? character : farCharacters + character;
}

// 0 for special keys
constexpr char32_t toCharacter(int code)
{
    return code >= farCharacters ? code - farCharacters : code < firstSpecialKey ? code : 0;
}
