/*
 * Leads the player through stored messages, one per touch, and remembers which steps are finished.
 * load() builds the steps, startStep() opens one, draw() shows its current message and touch()
 * moves on until the step is completed. Because startStep() ignores names it can't find, nothing
 * shows before load(), so draw() and touch() can rely on frame and currentStep while showing is
 * true.
 */
#include "minigames/falling/RozevOrezTut.h"

#include "core/LocalizedText.h"

static const struct
{
    const char* key;
    TutFrameRender::Arrow arrow;
    float arrowAt;
} startupMessages[] = {
    {"MT_TUT_01", TutFrameRender::Up, 0.08f},
    {"MT_TUT_02", TutFrameRender::Up, 0.15f},
    {"MT_TUT_03", TutFrameRender::Down, 0.8f},
};

void RozevOrezTut::load(std::map<std::string, Mark> marks)
{
    constexpr float size = 30;
    frame = std::make_unique<TutFrameRender>();
    RozevOrezTutStep startup;
    for (const auto& [key, arrow, arrowAt] : startupMessages)
    {
        // The map is a copy, so looking up a missing key may add an empty Mark to it; that message
        // then points near the origin and keeps the arrow of the table.
        const auto [place, side] = marks[key];
        RozevOrezTutMessage message = {{place.x, place.y, size, size}, localizedText(key), arrow, arrowAt};
        // A message on the left of its mark needs an arrow to the right; any other side that isn't
        // empty gives Left.
        if (!side.empty())
            message.arrow = side == "left" ? TutFrameRender::Right : TutFrameRender::Left;
        startup.messages.push_back(message);
    }
    steps = {{"startup", startup}};
}

void RozevOrezTut::draw(const ofPoint& noteCenter) const
{
    if (!showing)
        return;
    const RozevOrezTutMessage& message = steps.at(currentStep).messages[currentMessage];
    frame->renderNote(localizedText("CLICK_TO_GO_ON"), noteCenter);
    frame->render(message.arrow, message.text, message.target, message.arrowAt);
}

// Steps

void RozevOrezTut::startStep(const std::string& name)
{
    const auto step = steps.find(name);
    if (showing || step == steps.end() || step->second.completed)
        return;
    currentStep = name;
    currentMessage = 0;
    showing = true;
}

bool RozevOrezTut::touch()
{
    if (!showing)
        return false;
    RozevOrezTutStep& step = steps.at(currentStep);
    // With three messages the third touch makes currentMessage 3, which ends the step before
    // draw() could read past the last message.
    if (++currentMessage == step.messages.size())
    {
        step.completed = true;
        showing = false;
    }
    return true;
}

// What has been seen

bool RozevOrezTut::isCompleted(const std::string& name) const
{
    const auto step = steps.find(name);
    return step != steps.end() && step->second.completed;
}

std::string RozevOrezTut::completedSteps(const std::string& separator) const
{
    std::string names;
    for (const auto& [name, step] : steps)
        if (step.completed)
            names += (names.empty() ? "" : separator) + name;
    return names;
}

void RozevOrezTut::markCompleted(const std::string& name)
{
    if (const auto step = steps.find(name); step != steps.end())
        step->second.completed = true;
}

void RozevOrezTut::resetSteps()
{
    // A step that is cut off here can be started again and then begins with its first message.
    showing = false;
    for (auto& [name, step] : steps)
        step.completed = false;
}
