#pragma once

#include "core/Geometry.h"

#include <string>
#include <vector>

// What came of two elements: left by the playfield for the screen that plays the reaction ("REACTION_ELEMENTS"), and by
// that one for the screen that shows the result ("REACTION_RESULT").
struct ReactionMessage
{
    struct Element
    {
        std::string name;
        ofRectangle rect;    // where it lay on the screen
    };
    struct Result
    {
        std::string name;
        bool isNew = false;
    };

    std::string game;                 // its package
    std::vector<Element> elements;    // the two in the order in which they met; none for what a script opens
    std::vector<Result> results;
    std::vector<std::string> sources;    // each name once
    int cost = 0;
    bool isUndo = false;    // an undone reaction gives its elements back

    std::string toText() const;
    static ReactionMessage fromText(const std::string& text);    // an unreadable one is empty
};

bool isReactionShown();    // on one of these screens: whatever else there is to tell can wait
