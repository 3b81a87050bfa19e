#include "minigames/falling/RozevOrezTut.h"

#include "core/JsonDocument.h"
#include "core/LocalizedText.h"
#include "framework/ScreenMetrics.h"

static const struct
{
    const char* key;
    TutFrameRender::Arrow arrow;
    float arrowAt;
} startupMessages[] = {
    {"MT_TUT_01", TutFrameRender::Up, 0.08f},
    {"MT_TUT_02", TutFrameRender::Up, 0.45f},
    {"MT_TUT_03", TutFrameRender::Down, 0.8f},
};

void RozevOrezTut::clear()
{
    steps.clear();
    frame = nullptr;
}

void RozevOrezTut::load(const std::string& json)
{
    const JsonDocument marks(json);
    std::vector<ofPoint> places;
    for (const auto& message : startupMessages)
    {
        const JsonNodeRef mark = marks.child(message.key);
        places.push_back({static_cast<float>(mark.child("x").asInt()), static_cast<float>(mark.child("y").asInt())});
    }
    makeStartup(places);
    for (size_t i = 0; i < places.size(); ++i)
        if (marks.child(startupMessages[i].key).child("beside").asInt() != 0)
        {
            RozevOrezTutMessage& message = steps["startup"].messages[i];
            message.arrow = TutFrameRender::Right;
            message.arrowAt = 0.2f;
        }
}

void RozevOrezTut::loadDefault()
{
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const float width = metrics.designWidth, height = metrics.designHeight;
    makeStartup({{3, 45}, {width - 30, 45}, {width - 80, height - 85}});
}

void RozevOrezTut::makeStartup(const std::vector<ofPoint>& places)
{
    constexpr float size = 30;
    clear();
    frame = std::make_unique<TutFrameRender>();
    RozevOrezTutStep& step = steps["startup"];
    for (size_t i = 0; i < places.size(); ++i)
    {
        const auto& [key, arrow, arrowAt] = startupMessages[i];
        step.messages.push_back({{places[i].x, places[i].y, size, size}, localizedText(key), arrow, arrowAt});
    }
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

bool RozevOrezTut::touch(float x, float y)
{
    if (!showing)
        return false;
    const RozevOrezTutMessage& message = steps.at(currentStep).messages[currentMessage];
    if (message.requireInside && !message.target.inside(x, y))
        return false;
    nextMessage();
    return true;
}

void RozevOrezTut::nextMessage()
{
    RozevOrezTutStep& step = steps.at(currentStep);
    if (++currentMessage < step.messages.size())
        return;
    step.completed = true;
    showing = false;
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
    showing = false;
    for (auto& [name, step] : steps)
        step.completed = false;
}
