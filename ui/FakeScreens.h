/*
 * Puts together an application that runs without real files or a real window size, so tests can
 * drive whole screens. Layouts, pictures and fonts are written into the device's file map and then
 * loaded by the usual code. A test defines or shows a screen, lets time pass with frame(), and
 * sends input through click() or the touch calls.
 */
#pragma once

#include "core/FakeApplication.h"
#include "framework/ScreenMetrics.h"
#include "framework/TestWindow.h"
#include "framework/TexturePages.h"
#include "media/FontManager.h"
#include "media/ImageLoaderThread.h"
#include "media/ImageManager.h"
#include "ui/FakeBoxes.h"
#include "ui/Layout.h"
#include "ui/ScreenHost.h"
#include "ui/WidgetXml.h"
#include "ui/text/SimpleMessageQueue.h"

// Outlives the screens, which give their pictures back when they go.
struct FakeMedia
{
    ScreenMetrics metrics;
    TexturePages textures;
    ImageManager images;
    ImageLoaderThread loader;
    FontManager fonts;
};

// An application for tests with screens of 1366 x 768: navigation, dialogs and messages work as in the game. Layout
// files are texts in memory.
class FakeScreens : public FakeApplication, public FakeMedia, public WithFakeBoxes<ScreenHost>
{
public:
    FakeScreens()
    {
        metrics.designWidth = 1366;
        metrics.designHeight = 768;
        metrics.fit(1366, 768);
        rootWidget.setRect({0, 0, 1366, 768});
        images.setResolutions({{"1x", 1}}, false);
        registerFactory<Widget>("Widget");
        registerFactory<Layout>("Layout");
        // The cache outlives a single test, and another test may have used the same file name for
        // a different text.
        clearXmlDocumentCache();
    }
    ~FakeScreens() override
    {
        layouts.releaseAllExcept(nullptr);
        layouts.deleteReleased();    // while their pictures are there
        clearXmlDocumentCache();
    }

    // Defines a screen and shows it at once.
    Layout* show(const std::string& name, const std::string& xml = "<Layout/>", const std::string& className = "Layout")
    {
        define(name, xml, className);
        // Goes to the screen directly, without the wait that changeLayout() brings, so the layout
        // can be returned here.
        navigation.setLayout(name);
        return layouts.findLayout(name);
    }
    void define(const std::string& name, const std::string& xml = "<Layout/>", const std::string& className = "Layout")
    {
        write(name + ".xml", xml);
        layouts.addLayout(className, name, name + ".xml");
    }
    void write(const std::string& path, const std::string& xml) { device.files[getAspectPath(path)] = xml; }

    void addPicture(const std::string& path, int width, int height)
    {
        // Opaque grey, with the same value in all three colours.
        const std::vector<uint32_t> grey(width * height, 0xFF808080);
        device.files[getImagePath(path, 0)] = makePicture(width, height, grey);
    }
    void addFont(const std::string& name, int size)
    {
        device.files[getDataPath("lato.ttf")] = *readFont("lato/Lato-Bold.ttf");
        // The list keeps growing and the whole file is written again, so fonts added earlier are
        // still in it at the next load.
        fontList += "<Font name='" + name + "' file='lato.ttf' size='" + std::to_string(size) + "'/>";
        device.files[getDataPath("fonts.xml")] = "<Fonts>" + fontList + "</Fonts>";
        fonts.load(getDataPath("fonts.xml"));
    }

    void frame(double elapsedMs = 16)
    {
        ScreenHost::update(elapsedMs);
        scheduler.update(elapsedMs);
    }
    void frames(int count, double elapsedMs = 16)
    {
        for (int i = 0; i < count; ++i)
            frame(elapsedMs);
    }
    void click(const ofPoint& point)
    {
        // Press and release come with no frame between them.
        touchDown(point);
        touchUp(point);
    }

    std::string getCurrentLayoutName() const override { return navigation.getCurrentName(); }
    ofPoint getPointerPosition() const override { return pointer; }
    void changeLayout(const std::string& layout, const std::string& transition = "") override
    {
        // Both bases have a changeLayout() of their own, and both are told.
        FakeApplication::changeLayout(layout, transition);
        ScreenHost::changeLayout(layout, transition);
    }
    // Counts the question in place of asking it.
    void confirmExitGame() override { ++exitQuestions; }

    SimpleMessageQueue messageQueue;
    using ScreenHost::pointer;
    int exitQuestions = 0;

private:
    std::string fontList;
};
