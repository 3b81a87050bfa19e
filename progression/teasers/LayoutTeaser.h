#pragma once

#include "ui/Layout.h"
#include "ui/animation/AnimationController.h"
#include "ui/animation/EffectorGroup.h"

#include <memory>
#include <string>
#include <vector>

class JImage;
class Label;
class MusicManager;

// "Teaser": a scene before a quest. Beside its widgets the layout file holds <Stage> elements, which follow each other
// in time with the music. Each says a line and has actions that show, hide and move the widgets; one of the last stage
// leads on. A tap goes on at once, unless skip="0".
// <Layout music="tale" stage_time="5"><Stage text="LINE" time="4"><Action name="show" item="cake"/></Stage></Layout>
class LayoutTeaser : public Layout
{
public:
    LayoutTeaser();
    ~LayoutTeaser() override;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didAppear() override;
    void didDisappear() override;    // tells how long it was watched: "event_teaser_watch_time"
    bool touchDown(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void onPause() override;
    void onResume() override;
    void onBack() override;    // goes on, like a tap
    void update(double elapsedMs) override;

    void startNextStage();
    void runAction(const TiXmlElement& action);
    bool isSkipAllowed() const { return skipAllowed; }

private:
    void advance();
    void show(Widget& item);
    void finishAnimations();    // those of the stage before
    void addMotion(const TiXmlElement& action, JImage& image);
    void speak(const std::string& line);
    void stopVoice();
    MusicManager* getOwnMusic() const;    // null while the scene has to keep time without it

    std::unique_ptr<TiXmlElement> script;
    const TiXmlElement* stage = nullptr;    // the next one; null: the scene is over
    bool skipAllowed = true;
    bool shownBefore = false;
    bool paused = false;

    Widget* flash = nullptr;
    Label* words = nullptr;
    std::vector<WidgetPointer<AnimationController>> animations;    // started by the stage
    EffectorGroup motions;
    int unnamedMotions = 0;

    // Milliseconds
    double stageTime = 0;    // of a stage that doesn't say how long it is
    double clock = 0;
    double stageEnd = 0;
    double watchTime = 0;

    std::string music;
    std::string formerPlayList;
    bool musicStarted = false;
    int pausedPosition = -1;    // of the music
    std::string voice;
    int voiceChannel = 0;
};
