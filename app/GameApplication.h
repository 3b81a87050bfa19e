#pragma once

#include "app/Managers.h"
#include "app/SaveTrouble.h"
#include "app/ScreenReport.h"
#include "app/ScreenShape.h"
#include "core/SetupQueue.h"
#include "ui/CommandHandler.h"

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

// What a command was given; those left out read "".
class CommandParameters
{
public:
    explicit CommandParameters(const std::vector<std::string>& texts) : texts(texts) {}
    std::string operator[](size_t index) const { return index < texts.size() ? texts[index] : ""; }

private:
    const std::vector<std::string>& texts;
};

// The game: moves what runs it on from frame to frame and takes the player's input to the screens.
class GameApplication : public Application, public CommandHandler, public DialogDelegate
{
public:
    explicit GameApplication(const std::string& dataRoot);
    ~GameApplication() override;

    // Start-up, in app/Setup.cpp: what the splash needs, then the rest as steps that run between its frames.
    void setupStage1(WindowSize window);
    void setupStage2();
    bool runSetup(double budgetMs);    // whether all steps are done
    float getSetupProgress() const;    // 0 to 1

    void update(double elapsedMs);
    void draw();
    void endGame();     // unless the player wants what isn't saved yet to be tried again
    void stop();        // the game ends: everything is saved
    void onPause();     // the window lost the focus
    void onResume();    // and regained it

    // Input; points are design units.
    void touchDown(const ofPoint& point);
    void touchMoved(const ofPoint& point);
    void touchUp(const ofPoint& point);
    void mouseMoved(const ofPoint& point);
    void mouseScrolled(const ofPoint& delta);
    void keyPressed(int key);
    void keyReleased(int key);
    void onBackKey();

    const std::unique_ptr<Managers> managers;
    using CommandAction = std::function<void(const CommandParameters& parameters)>;
    void addCommand(const std::string& name, CommandAction action);    // for handleCommand
    using FrameStep = std::function<void(double elapsedMs)>;
    void addFrameStep(FrameStep step);    // runs in each frame once the game has started, after the screens

    std::string getDataPath(const std::string& path) const override;
    std::string getAspectPath(const std::string& path) const override;
    std::string getImagePath(const std::string& path, int resolutionIndex = 0) const override;
    std::string getSavePath(const std::string& path) const override;
    std::string getSaveFolder() const override;
    void setSaveFolder(const std::string& folder) override;

    int64_t currentTime() const override { return updateTime; }
    int64_t drawTime() const override { return frameTime; }
    std::string getCurrentLayoutName() const override { return managers->screens.navigation.getCurrentName(); }
    ofPoint getPointerPosition() const override { return managers->screens.pointer; }
    bool isStartUpComplete() const override { return startUpComplete; }
    int getLaunchReason() const override { return 0; }
    void quit() override;

    void changeLayout(const std::string& layout, const std::string& transition = "") override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& parameters) override;
    void confirmExitGame() override;
    void openWikipedia(const std::string& id) override;
    void queueFirstShowPlanet(const std::string& package) override;
    void queueLanguageChange(bool showWaitScreen) override;

    void addSetupStep(std::function<void()> step) override;
    void reload() override;
    void runSaveConversion(bool afterDownload) override;
    void addCodeAction(uint32_t code, std::function<void()> action) override;
    void runCodeAction(int first, int second) override;

    Config* getConfig() override { return &managers->config; }
    SchedulerTime* getScheduler() override { return &managers->scheduler; }

private:
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

    void loadPlayer();    // app/Setup.cpp
    void loadGoods();
    void loadGames();
    void loadGroupPictures();
    void loadElementPictures();
    void startProduct();
    void addBasicCommands();    // app/Commands.cpp
    void addPlayCommands();
    void playEpisode(const std::string& package, const std::string& transition, bool evenIfClosed);
    void playNextQuest(const std::string& transition);
    void openMenuPage(const std::string& page, const std::string& transition);
    void openGameScreen(const std::string& transition);
    void loadLanguage();    // app/Languages.cpp
    void loadQuotes();
    void saveSettings(double elapsedMs);

    std::string dataRoot, saveFolder;
    mutable std::mutex saveFolderLock;    // saves are written beside the game
    ScreenShape shape;
    int64_t updateTime = 0, frameTime = 0;
    int64_t pauseTime = 0;    // 0 while the window has the focus
    bool startUpComplete = false;
    bool exitBoxShown = false;
    bool savesWereReplaced = false;    // by those from the cloud, after a start that found only some of them
    SaveTrouble saveTrouble;
    double msSinceSave = 0;
    ScreenReport report;

    SetupQueue setupQueue;
    int setupStepsAdded = 0, setupStepsDone = 0;
    std::map<std::string, CommandAction> commands;
    std::vector<FrameStep> frameSteps;
    std::map<uint32_t, std::function<void()>> codeActions;
    std::unique_ptr<JMessageBox> settingsBox;    // for developers
};
