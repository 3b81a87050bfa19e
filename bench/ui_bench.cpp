// What a screen of 1,000 widgets costs the game itself: frames, a press, and reading it from its layout file. The
// window is missing, so the graphics card and its driver are left out.
#include "bench/Allocations.h"
#include "core/Strings.h"
#include "framework/Graphics.h"
#include "ui/FakeScreens.h"
#include "ui/RegisterUi.h"
#include "ui/widgets/JButton.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

namespace
{

// A panel and its 13 buttons of three widgets each make 40, and 25 * 40 = 1,000. The main function
// looks up the last panel and the last button by name, so "panel24" and "b12" must follow a change
// of either number.
constexpr int panels = 25, buttonsPerPanel = 13;    // each button with an image and a text: 1,000 widgets

class Game : public FakeScreens
{
public:
    Game()
    {
        registerUiTypes();
        addFont("small", 15);
        addPicture("tile.png", 32, 32);
        for (const char* side : {"down", "up"})
            write(std::string("interface/button_") + side + "_effect.xml",
                  "<AnimController autoPlay='0'><EfxButtonScaleXY to_x='0.95' to_y='0.95' "
                  "duration='0.06'/></AnimController>");
        define("Big", makeScreen());
    }

    void drawFrame()
    {
        beginFrame(1366, 768);
        navigation.draw();
        rootWidget.draw();
        endFrame();
    }

private:
    // Panels stand five to a row and buttons seven to a row. The last panel starts at 4 * 270 =
    // 1080 and 4 * 152 = 608, so the grid ends at 1340 by 758, inside the 1366 by 768 of
    // drawFrame.
    static std::string makeScreen()
    {
        // The animation waits for event_move, so the layout stands still until that is sent. It
        // repeats because a measurement runs about 1,000 frames of 16 ms, far more than its two
        // seconds.
        std::string xml = "<Layout><AnimController autoPlay='0' events='event_move'><ActionRepeat><ActionGroup>"
                          "<EfxRotate to='360' duration='2'/><EfxAlpha from='0' duration='2'/>"
                          "<EfxMove to_x='90' duration='2'/></ActionGroup></ActionRepeat></AnimController>";
        for (int panel = 0; panel < panels; ++panel)
        {
            xml += formatString("<Widget name='panel%d' x='%d' y='%d' width='260' height='150'>", panel,
                                panel % 5 * 270, panel / 5 * 152);
            for (int i = 0; i < buttonsPerPanel; ++i)
                xml += formatString("<Button name='b%d' image='/tile.png' x='%d' y='%d' width='36' height='70'>"
                                    "<Image image='/tile.png' x='2' y='2'/><Text text='Word %d' font='small' y='40' "
                                    "width='36' color='FFFFF6E0' align='N'/></Button>",
                                    i, i % 7 * 37, i / 7 * 75, i);
            xml += "</Widget>";
        }
        return xml + "</Layout>";
    }
};

// Milliseconds; the quickest of several rounds, since other programs run as well.
template <class Work> double measure(int rounds, int repeats, Work work)
{
    double best = 1e9;
    for (int round = 0; round < rounds; ++round)
    {
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < repeats; ++i)
            work();
        const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
        // A round counts with its average per call: 100 calls in 50 ms make 0.5 ms.
        best = std::min(best, passed.count() / repeats);
    }
    return best;
}

}

int main()
{
    Game game;
    const double load = measure(5, 1,
                                [&]
                                {
                                    // Emptied inside the timed work, as later rounds could
                                    // otherwise find the screen already read. The emptying is
                                    // therefore part of the figure.
                                    game.layouts.releaseAllExcept(nullptr);
                                    game.navigation.reset();
                                    clearXmlDocumentCache();
                                    game.navigation.setLayout("Big");
                                });
    std::printf("ui-load: %.2f ms\n", load);

    double longestFrame = 1e9;
    for (int round = 0; round < 5; ++round)
    {
        game.layouts.releaseAllExcept(nullptr);
        game.navigation.reset();
        clearXmlDocumentCache();
        game.navigation.preloadLayout("Big");
        double longest = 0;
        for (int frame = 0; frame < 50; ++frame)
            longest = std::max(longest, measure(1, 1, [&] { game.navigation.update(16); }));
        // The longest update of a round is the one that matters, and the smallest of these over
        // the rounds leaves out chance delays. Longest updates of 4, 3 and 5 ms give 3.
        longestFrame = std::min(longestFrame, longest);
    }
    std::printf("ui-preload-frame: %.2f ms\n", longestFrame);

    game.navigation.setLayout("Big");
    const auto frame = [&]
    {
        game.frame(16);
        game.drawFrame();
    };
    const auto measureFrames = [&](const char* name)
    {
        // Ten frames go by untimed, so that work done only in the first frames stays out of the
        // figures.
        for (int i = 0; i < 10; ++i)
            frame();
        std::printf("%s: %.3f ms\n", name, measure(10, 100, frame));
        // Set to zero right before a single frame, so the count leaves out the timed rounds and
        // the printing.
        allocations = 0;
        frame();
        std::printf("%s-memory: %zu allocations\n", name, allocations);
    };
    measureFrames("ui-frame");

    Widget* button = game.getCurrentLayout()->findChild("panel24")->findChild("b12");
    const ofPoint centre = button->getGlobalTransform().transformPoint(button->getBounds().getCenter());
    std::printf("ui-press: %.4f ms\n", measure(10, 100, [&] { game.touchDown(centre); }));
    // Guards the figure above: the time of a press that missed the button would say nothing about
    // pressing one.
    if (!static_cast<JButton*>(button)->isPressed())
        return std::printf("the press went elsewhere\n"), 1;

    // Sent last, since the still frames and the centre worked out above need a layout at rest.
    sendEvent("event_move");
    measureFrames("ui-moving-frame");
}
