#include "app/SteamApp.h"

#include "app/GameApplication.h"
#include "app/WinSplash.h"
#include "core/Clock.h"
#include "core/EventDispatcher.h"
#include "core/KeyCode.h"
#include "core/Log.h"
#include "core/MainThread.h"
#include "core/Random.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "media/sound/OpenAlSound.h"

#include <GL/gl.h>
#include <algorithm>
#include <utility>

namespace
{
constexpr int64_t longestFrameMs = 250;    // after a pause the game goes on where it was
constexpr double setupBudgetMs = 14;
constexpr int leftButton = 0;

// What flies out of the picture does not show beside it.
void coverLetterbox()
{
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const ofRectangle picture = metrics.toScreenRect(metrics.getDesignRect());
    const float width = metrics.screenWidth, height = metrics.screenHeight;
    const float right = picture.x + picture.width, bottom = picture.y + picture.height;
    ofSetHexColor(0xFF000000);
    ofRect(0, 0, picture.x, height);
    ofRect(right, 0, width - right, height);
    ofRect(0, 0, width, picture.y);
    ofRect(0, bottom, width, height - bottom);
}

// Whoever reports a strange picture is asked for this first.
void tellOpenGl()
{
    const auto tell = [](int level, GLenum what) { ofLog(level, "OpenGL: %s", (const char*)glGetString(what)); };
    tell(OF_NOTICE, GL_VERSION);
    tell(OF_NOTICE, GL_RENDERER);
    tell(OF_VERBOSE, GL_EXTENSIONS);
}

ofPoint toDesign(int x, int y)
{
    return ScreenMetrics::instance().toLogicalPoint({static_cast<float>(x), static_cast<float>(y), 0});
}
}

SteamApp::SteamApp() = default;

SteamApp::~SteamApp() = default;

bool SteamApp::prepare(const std::string& dataRoot, WindowSize window)
{
    startTime = ofGetSystemTime();
    seedRandom(systemSeconds());
    application = std::make_unique<GameApplication>(dataRoot);
    device = createDevice(dataRoot);
    if (!device)
        return false;
    application->setupStage1(window);
    application->managers->imageLoader.screensWait = true;
    splash = std::make_unique<WinSplash>();
    return true;
}

void SteamApp::setup()
{
    tellOpenGl();
    startServices();
    AppGlutWindow::instance()->setFullscreen(device->isFullscreen());
    splash->willAppear();

    application->addSetupStep(
        [this]
        {
            soundFactory = createOpenAlSoundFactory();
            soundFactory->pauseAll(!hasFocus);
        });
    application->setupStage2();
    lastUpdate = ofGetSystemTime();
}

void SteamApp::update()
{
    runMainThreadTasks();
    const int64_t now = ofGetSystemTime();
    const double elapsedMs = std::min(now - lastUpdate, longestFrameMs);
    lastUpdate = now;

    if (!splash || (splashSeen && application->runSetup(setupBudgetMs)))
        application->update(elapsedMs);
    if (!splash && startTime != 0)
        ofLog(OF_NOTICE, "The game is ready after %d ms", now - std::exchange(startTime, 0));

    if (!application->getCurrentLayoutName().empty())
        splash.reset();    // only now, so that the first screen takes over the pictures that both show
    if (splash)
    {
        splash->setProgress(application->getSetupProgress());
        splash->update(elapsedMs);
    }
    if (soundFactory)
        soundFactory->update();
}

void SteamApp::draw()
{
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    beginFrame(metrics.screenWidth, metrics.screenHeight);
    ofPushMatrix();
    ofTranslate(metrics.offsetX, metrics.offsetY);
    ofScale(metrics.fitScale, metrics.fitScale);
    if (splash)
    {
        splash->draw();
        splashSeen = true;
    }
    else
        application->draw();
    ofPopMatrix();
    coverLetterbox();
    endFrame();
}

// The managers save what they know. What still runs beside the game ends with the program.
void SteamApp::exit()
{
    splash.reset();
    application->stop();
}

void SteamApp::mousePressed(int x, int y, int button)
{
    if (button == leftButton)
        application->touchDown(toDesign(x, y));
}

void SteamApp::mouseDragged(int x, int y, int button)
{
    if (button == leftButton)
        application->touchMoved(toDesign(x, y));
}

void SteamApp::mouseReleased(int x, int y, int button)
{
    if (button == leftButton)
        application->touchUp(toDesign(x, y));
}

void SteamApp::mouseMoved(int x, int y)
{
    application->mouseMoved(toDesign(x, y));
}

void SteamApp::mouseScrolled(int x, int y)
{
    application->mouseScrolled({static_cast<float>(x), static_cast<float>(y), 0});
}

void SteamApp::keyPressed(int key)
{
    if (key == Key::LeftAlt || key == Key::RightAlt)
        altHeld = true;
    if (key == Key::Escape)
        application->onBackKey();
    else if (key == Key::Enter && altHeld)
        device->toggleFullscreen();
    else
        application->keyPressed(key);
}

void SteamApp::keyReleased(int key)
{
    if (key == Key::LeftAlt || key == Key::RightAlt)
        altHeld = false;
    if (key != Key::Escape && !(key == Key::Enter && altHeld))
        application->keyReleased(key);
}

void SteamApp::windowResized(int width, int height)
{
    ScreenMetrics::instance().fit(width, height);
    sendEvent("event_screen_resized");
}

void SteamApp::focusChanged(bool focused)
{
    altHeld = false;
    hasFocus = focused;
    if (SoundFactory* const sounds = SoundFactory::instance())
        sounds->pauseAll(!focused);
    if (focused)
        application->onResume();
    else
        application->onPause();
}

void SteamApp::closePressed()
{
    if (splash)
        return FrameworkApp::closePressed();    // nothing has been found yet
    application->endGame();
}
