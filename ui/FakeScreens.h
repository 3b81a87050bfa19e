#pragma once

#include "core/FakeApplication.h"
#include "framework/ScreenMetrics.h"
#include "framework/TestWindow.h"
#include "media/FontManager.h"
#include "media/ImageLoaderThread.h"
#include "media/ImageManager.h"
#include "ui/ChangeWidgetController.h"
#include "ui/Layout.h"
#include "ui/LayoutManager.h"
#include "ui/MessageBoxPool.h"
#include "ui/WidgetXml.h"
#include "ui/text/SimpleMessageQueue.h"

// An application for tests with screens of 1366 x 768: navigation, dialogs and messages work as in the game. Layout
// files are texts in memory.
class FakeScreens : public FakeApplication, public ChangeWidgetControllerDelegate, public DialogLayoutDelegate
{
public:
    FakeScreens()
    {
        ScreenMetrics& metrics = ScreenMetrics::instance();
        metrics.designWidth = 1366;
        metrics.designHeight = 768;
        metrics.fit(1366, 768);
        rootWidget.setRect({0, 0, 1366, 768});
        navigation.delegate = this;
        images.setResolutions({{"1x", 1}}, false);
        registerFactory<Widget>("Widget");
        registerFactory<Layout>("Layout");
        clearXmlDocumentCache();
    }
    ~FakeScreens() override
    {
        clearXmlDocumentCache();
        ScreenMetrics::instance() = formerMetrics;
    }

    // Defines a screen and shows it at once.
    Layout* show(const std::string& name, const std::string& xml = "<Layout/>", const std::string& className = "Layout")
    {
        define(name, xml, className);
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
        const std::vector<uint32_t> grey(width * height, 0xFF808080);
        device.files[getImagePath(path, 0)] = makePicture(width, height, grey);
    }
    void addFont(const std::string& name, int size)
    {
        device.files[getDataPath("lato.ttf")] = *readFont("lato/Lato-Bold.ttf");
        fontList += "<Font name='" + name + "' file='lato.ttf' size='" + std::to_string(size) + "'/>";
        device.files[getDataPath("fonts.xml")] = "<Fonts>" + fontList + "</Fonts>";
        fonts.load(getDataPath("fonts.xml"));
    }

    void frame(double elapsedMs = 16)
    {
        navigation.update(elapsedMs);
        rootWidget.update(elapsedMs);
        dialogs.update(elapsedMs);
        scheduler.update(elapsedMs);
    }
    void frames(int count, double elapsedMs = 16)
    {
        for (int i = 0; i < count; ++i)
            frame(elapsedMs);
    }
    // As the window does: dialogs of the application first, then the screen.
    bool press(const ofPoint& point)
    {
        pointer = point;
        if (rootWidget.touchDown(point))
            return true;
        Layout* screen = getCurrentLayout();
        return screen && rootWidget.getChildren().empty() && !navigation.isBusy() && screen->touchDown(point);
    }
    bool release(const ofPoint& point)
    {
        pointer = point;
        const bool taken = rootWidget.touchUp(point);
        Layout* screen = getCurrentLayout();
        return taken || (screen && rootWidget.getChildren().empty() && !navigation.isBusy() && screen->touchUp(point));
    }
    void click(const ofPoint& point)
    {
        press(point);
        release(point);
    }

    std::string getCurrentLayoutName() const override { return navigation.getCurrentName(); }
    Layout* getCurrentLayout() override { return layouts.findLayout(navigation.getCurrentName()); }
    ImageManager* getImageManager() override { return &images; }
    ImageLoaderThread* getImageLoader() override { return &loader; }
    FontManager* getFontManager() override { return &fonts; }
    MessageBoxPool* getMessageBoxPool() override { return &boxes; }
    SimpleMessageQueue* getMessageQueue() override { return &messageQueue; }
    Widget* getRootWidget() override { return &rootWidget; }
    LayoutManager* getLayoutManager() override { return &layouts; }
    ChangeWidgetController* getNavigation() override { return &navigation; }
    DialogManager* getDialogManager() override { return &dialogs; }
    DialogLayoutDelegate* asDialogLayoutDelegate() override { return this; }
    void changeLayout(const std::string& layout, const std::string& transition = "") override
    {
        FakeApplication::changeLayout(layout, transition);
        navigation.changeLayout(layout, transition);
    }
    void confirmExitGame() override { ++exitQuestions; }

    void showModal(Widget* widget, DialogTag) override { rootWidget.addChild(widget, 0, true); }
    void hideModal(Widget* widget, DialogTag) override { widget->removeFromParent(); }

    void layoutWillChange(ChangeWidgetController*, const std::string& name) override
    {
        getCommandHandlerRegistry()["cur_layout"] = layouts.findLayout(name);
    }
    void layoutDidChange(ChangeWidgetController*, const std::string&) override {}
    Widget* getLayout(ChangeWidgetController*, const std::string& name) override { return layouts.findLayout(name); }
    Widget* acquireLayout(ChangeWidgetController*, const std::string& name) override
    {
        return layouts.acquireLayout(name);
    }
    void releaseLayout(ChangeWidgetController*, const std::string& name) override { layouts.releaseLayout(name); }

    ImageManager images;
    ImageLoaderThread loader;
    FontManager fonts;
    SimpleMessageQueue messageQueue;
    MessageBoxPool boxes;
    Widget rootWidget{"root"};
    LayoutManager layouts;
    ChangeWidgetController navigation;
    DialogManager dialogs;
    int exitQuestions = 0;

private:
    std::string fontList;
    ScreenMetrics formerMetrics = ScreenMetrics::instance();
};
