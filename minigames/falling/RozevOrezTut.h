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
    bool requireInside = false;    // only a touch of the target leads on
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
    void clear();
    // What its messages point at: {"MT_TUT_01": {"x": 3, "y": 45}, ...}. With "beside": 1 a message lies to its left.
    void load(const std::string& json);
    void loadDefault();                            // for a screen without marks
    void draw(const ofPoint& noteCenter) const;    // the note tells that a touch goes on

    void startStep(const std::string& name);    // once
    bool touch(float x, float y);               // whether it was for the tutorial
    void nextMessage();
    bool isShowing() const { return showing; }

    bool isCompleted(const std::string& name) const;
    std::string completedSteps(const std::string& separator) const;
    void markCompleted(const std::string& name);
    void resetSteps();

private:
    void makeStartup(const std::vector<ofPoint>& places);

    std::map<std::string, RozevOrezTutStep> steps;
    std::string currentStep;
    size_t currentMessage = 0;
    bool showing = false;
    std::unique_ptr<TutFrameRender> frame;
};
