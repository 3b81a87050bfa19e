#pragma once

#include "framework/Batch.h"
#include "framework/Frame.h"
#include "framework/Graphics.h"
#include "ui/FakeScreens.h"
#include "ui/RegisterUi.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

// For tests: a screen made from the text of a layout, with the game's own pictures, fonts and texts. What it draws can be
// listed, without a display.
class TestScreen : public testing::Test, public FakeScreens
{
protected:
    static constexpr int width = 1366, height = 768;

    TestScreen()
    {
        registerUiTypes();
        images.setResolutions({{"1x", 1}, {"2x", 0.5f}}, false);
        fonts.load(getDataPath("fontconfig.xml"));
        texts.setLanguage("EN");
    }

    ~TestScreen() override { loader.stopThread(); }    // it reads our files

    // The root of the layout, on screen.
    Widget& load(const std::string& layout)
    {
        write("test.xml", layout);
        clearXmlDocumentCache();
        root = std::make_unique<Widget>();
        root->setRect({0, 0, width, height});
        root->loadXmlFile("test.xml");
        root->willAppear();
        root->didAppear();
        root->update(0);
        return *root;
    }
    template <class T> T* find(const std::string& name) { return root->findChildOf<T>(name); }

    void update(double elapsedMs, int frames = 1)
    {
        for (int i = 0; i < frames; ++i)
            root->update(elapsedMs);
    }

    void movePointer(float x, float y)
    {
        pointer = {x, y};
        root->mouseMoved(pointer);
    }
    void click(float x, float y)
    {
        root->touchDown({x, y});
        root->touchUp({x, y});
    }

    // A picture, a letter, a plain rectangle or a triangle.
    struct Drawn
    {
        ofRectangle place;     // in the window, as far as it isn't clipped
        ofRectangle source;    // in its texture; a negative size mirrors
        uint32_t color;        // 0xAARRGGBB, multiplied by alpha; what only adds light has an alpha of 0
        bool operator==(const Drawn&) const = default;
    };
    // All that the window would show, from the back to the front.
    std::vector<Drawn> listDrawn()
    {
        beginFrame(width, height);
        navigation.draw();
        rootWidget.draw();
        if (root)
            root->draw();
        std::vector<Drawn> list;
        const auto& [columns, rows, quads, runs] = getGatheredFrame();
        for (const auto& [texture, clip, start, end] : runs)
            for (size_t i = start; i < end; ++i)
            {
                const Quad& corners = quads[i];
                const auto [left, right] = std::ranges::minmax(corners, {}, &Vertex::x);
                const auto [top, bottom] = std::ranges::minmax(corners, {}, &Vertex::y);
                const ofRectangle place = {left.x, top.y, right.x - left.x, bottom.y - top.y};
                const Vertex &first = corners[0], &opposite = corners[2];
                list.push_back({clip.on ? rectIntersection(clip.rect, place) : place,
                                {first.u, first.v, opposite.u - first.u, opposite.v - first.v},
                                (first.color & 0xFF00FF00) | (first.color & 0xFF) << 16 | (first.color >> 16 & 0xFF)});
            }
        endFrame();
        return list;
    }

    std::string getDataPath(const std::string& path) const override { return joinPath(GAME_DATA, path); }
    std::string getAspectPath(const std::string& path) const override { return getDataPath("aspect/16x9/" + path); }
    std::string getImagePath(const std::string& path, int index) const override
    {
        return getAspectPath("resolution/" + images.getResolutions().at(index).name + "/" + path);
    }

    // Files that the test has made, then those of the game.
    struct GameFiles : FakeDevice
    {
        explicit GameFiles(FakeDevice& made) : made(made) {}
        bool readFile(const std::string& path, std::string& text) override
        {
            if (made.readFile(path, text) || FakeDevice::readFile(path, text))    // the latter: saves
                return true;
            std::ifstream file(path, std::ios::binary);
            text = {std::istreambuf_iterator<char>(file), {}};
            return file.is_open();
        }
        bool fileExists(const std::string& path) override
        {
            return made.fileExists(path) || FakeDevice::fileExists(path) || std::filesystem::exists(path);
        }
        bool listFiles(const std::string& folder, std::vector<FileEntry>& entries) override
        {
            if (made.listFiles(folder, entries) || !std::filesystem::is_directory(folder))
                return !entries.empty();
            for (const auto& file : std::filesystem::directory_iterator(folder))
                entries.push_back({file.path().filename(), file.is_directory()});
            return true;
        }
        bool loadImage(const std::string& path, bool keepPixels, ScalingImage& image) override
        {
            std::string bytes;
            return readFile(path, bytes) && image.load(bytes, keepPixels);
        }
        FakeDevice& made;
    };

    GameFiles files{device};
    Localization texts{getDataPath("localization"), "EN"};
    std::unique_ptr<Widget> root;
};
