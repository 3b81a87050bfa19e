/*
 * Runs a RozevOrez without a window and lets tests feed it time, taps and whole fields. The
 * constructor writes the packages, and appear() gives the game its size and brings it up before
 * taps and play() are of use. fill() and getField() share one notation, so a field can be set up,
 * played and compared as text. Message boxes are recorded instead of opened, and closeBox()
 * answers the last one.
 */
#pragma once

#include "core/Random.h"
#include "core/Strings.h"
#include "game/GameFixture.h"
#include "minigames/falling/RozevOrez.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

// A falling game without a window. Fields are written as on the screen, from the row where the first tile lies down to
// the bottom: "Fire -\nWater Earth". Missing columns are empty.
class FallingFixture : public testing::Test, public GameFixture
{
protected:
    // Milliseconds, while play() takes its length in seconds.
    static constexpr double frame = 16;

    FallingFixture()
    {
        // A fixed seed makes random choices repeat from run to run. The game member is already
        // constructed here, so this governs what is drawn afterwards.
        seedRandom(5);
        write("quorvane.xml", "<Game><Package name='main_game_1' file='main_game_1.xml' unlocked='1'/>"
                              "<Package name='rozevorez' file='rozevorez.xml' unlocked='1'/></Game>");
        writeEpisode("main_game_1",
                     "<Start><Element>Fire</Element><Element>Water</Element><Element>Earth</Element>"
                     "<Element>Air</Element></Start>",
                     list("Fire,Water,Earth,Air"), "");
    }
    static std::string list(const std::string& names)
    {
        std::string elements;
        for (const std::string& name : splitString(names, ",", true))
            elements += "<Element group='Things'>" + name + "</Element>";
        return elements;
    }
    static std::string readGameFile(const std::string& path)
    {
        // A file that cannot be opened gives an empty string, not an error.
        std::ifstream file(std::string(GAME_DATA "/data/") + path);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    void appear()
    {
        game.setRect({0, 0, 322, 420});
        game.willAppear();
        game.didAppear();
        // One update in which no time passes, so nothing has fallen yet when the test goes on.
        game.update(0);
    }
    void leave()
    {
        game.willDisappear();
        game.didDisappear();
    }
    void readTutorial()
    {
        for (int message = 0; message < 3; ++message)
            tap();
    }
    void tap()
    {
        game.pressAt(100, 100);
        game.releaseAt(100, 100);
    }
    void play(float seconds, double elapsedMs = frame)
    {
        // Rounds up to whole updates: one second at 16 ms makes 63 of them, 1008 ms in all. The
        // step must be above zero or the loop never ends.
        for (double time = 0; time < seconds * 1000; time += elapsedMs)
            game.update(elapsedMs);
    }
    // The tag is cleared before dialogClosed() runs, so a box that the game opens in answer keeps
    // its own tag.
    void closeBox() { game.dialogClosed(nullptr, std::exchange(boxTag, 0)); }

    void fill(const std::string& text)
    {
        EltsGrid& grid = game.getGrid();
        grid.initCells();
        const std::vector<std::string> rows = splitString(text, "\n", true);
        for (size_t i = 0; i < rows.size(); ++i)
        {
            // Rows are counted from the bottom: in a grid 10 high, two lines of text land in rows
            // 8 and 9. There must not be more lines than rows.
            const std::vector<std::string> names = splitString(rows[i], " ", true);
            for (size_t column = 0; column < names.size(); ++column)
                if (names[column] != "-")
                    put({static_cast<int>(grid.height - rows.size() + i), static_cast<int>(column)}, names[column]);
        }
    }
    RenderedFallingElement& put(const Cell& cell, const std::string& name)
    {
        auto tile = std::make_unique<RenderedFallingElement>(game.findElement(name));
        tile->setPosition(EltsGrid::cellPosition(cell));
        game.getGrid().put(cell, std::move(tile));
        // The pointer has been moved into the grid, so the reference is fetched from there. It
        // holds as long as the tile does.
        return *game.getGrid().getTile(cell);
    }
    std::string getField()
    {
        std::string text;
        std::string row, gap;
        game.getGrid().forEachCell(
            [&](const Cell& cell)
            {
                const RenderedFallingElement* tile = game.getGrid().getTile(cell);
                // Spaces and dashes wait in gap until a tile follows, so empty columns at the end
                // of a row are left out. Fire, nothing, Water gives "Fire - Water"; Fire and two
                // empty cells give "Fire".
                gap += cell.column > 0 ? " " : "";
                if (tile)
                    row += std::exchange(gap, "") + tile->getName();
                else
                    gap += "-";
                if (cell.column < game.getGrid().width - 1)
                    return;
                // Empty rows above the first tile are skipped, while one below it stays as an
                // empty line.
                if (!row.empty() || !text.empty())
                    text += (text.empty() ? "" : "\n") + row;
                row = gap = "";
            });
        return text;
    }

    JMessageBox* showMessageBoxOfType(const std::string&, DialogDelegate*, DialogTag tag, const std::string& message,
                                      const std::string&, const std::string&) override
    {
        messages.push_back(message);
        boxTag = tag;
        return nullptr;
    }

    DialogTag boxTag = 0;    // of the open one
    RozevOrez game;
};
