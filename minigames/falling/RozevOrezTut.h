#pragma once

#include "minigames/falling/TutFrameRender.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

struct RozevOrezTutMessage
{
    ofRectangle target;
    std::string text;
    TutFrameRender::Arrow arrow = TutFrameRender::Left;
    float arrowAt = 0;
};

struct RozevOrezTutStep
{
    std::vector<RozevOrezTutMessage> messages;
    bool completed = false;
};

// Explains the falling game: steps of some messages each, which go on with every touch. Points are those of the game.
class RozevOrezTut
{
public:
    struct Mark    // what a message points at
    {
        ofPoint place;
        std::string side;    // on which the message lies, "left" or "right"; "": above or below
    };
    void load(std::map<std::string, Mark> marks);    // by the keys of the messages
    void draw(const ofPoint& noteCenter) const;      // the note tells that a touch goes on

    void startStep(const std::string& name);    // once
    bool touch();                               // leads on; whether it was for the tutorial
    bool isShowing() const { return showing; }

    bool isCompleted(const std::string& name) const;
    std::string completedSteps(const std::string& separator) const;
    void markCompleted(const std::string& name);
    void resetSteps();

private:
    std::map<std::string, RozevOrezTutStep> steps;
    std::string currentStep;
    size_t currentMessage = 0;
    bool showing = false;
    std::unique_ptr<TutFrameRender> frame;
};
