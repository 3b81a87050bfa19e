#pragma once

#include "core/EventDispatcher.h"
#include "ui/Layout.h"

class Game;

// What the menus of all kinds of games have in common: their tiles send "play_episode" (package, transition) and
// "reset" (package, question) to "cur_sublayout", be the menu a page of another screen or one of its own. It asks
// before a completed game is played again or one starts over.
class EpisodeMenu : public Layout, public DialogDelegate, public EventListener
{
public:
    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool onEvent(const Event& event) override;

protected:
    virtual void playEpisode(const std::string& package, const std::string& transition);
    virtual std::string startOver(const std::string& package);    // returns the package to play then

private:
    enum Question
    {
        StartOver,
        PlayAgain
    };
    void ask(Question question, const std::string& package, const std::string& text);
    void offerToStartOver();

    std::string askedPackage;
};

// "QuestsMenu"
class QuestsMenu : public EpisodeMenu
{
public:
    void willAppear() override;
};

// "PuzzlesMenu": the children of its widget "puzzles" name their packages in the property "game"; "ready" shows on
// those that are solved, and so does the state "ready" of their buttons "play".
class PuzzlesMenu : public EpisodeMenu
{
public:
    void willAppear() override;

private:
    void refreshTiles();
};
