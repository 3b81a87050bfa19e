// How fast a board of 200 elements with their names is drawn, next to its triangles in one plain OpenGL call.
#include "framework/AppGlutWindow.h"
#include "framework/Batch.h"
#include "framework/Frame.h"
#include "framework/Graphics.h"
#include "framework/ScalingFont.h"
#include "framework/ScalingImage.h"
#include "framework/ScreenMetrics.h"

#include <GL/freeglut.h>
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <iterator>

namespace
{
constexpr int width = 1024, height = 768;
constexpr int elements = 200, frames = 300, rounds = 10;

// A lit globe of twice the size that it has on the board.
std::string makeGlobe(int hue)
{
    constexpr int size = 164;
    std::string picture(18, '\0');
    picture[2] = 2;
    picture[12] = picture[14] = static_cast<char>(size);
    picture[16] = 32, picture[17] = 0x28;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
        {
            const float fromEdge = size / 2.0f - std::hypot(x - size / 2.0f, y - size / 2.0f);
            const int alpha = std::clamp(fromEdge * 255, 0.0f, 255.0f);
            for (const int byte : {255 - y, 128 + x / 2, hue, alpha})
                picture.push_back(static_cast<char>(byte));
        }
    return picture;
}

class Board
{
public:
    Board()
    {
        std::ifstream file("/usr/share/fonts/truetype/lato/Lato-Bold.ttf", std::ios::binary);
        font.load(
            std::make_shared<const std::string>(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()),
            15);
        for (size_t i = 0; i < globes.size(); ++i)
        {
            globes[i].path = "globe.tga";    // as of the game's own pictures, only what the board shows stays in memory
            globes[i].folderScale = 0.5f;
            globes[i].load(makeGlobe(i * 6));
        }
    }

    void draw()
    {
        redrawNextFrame();
        beginFrame(width, height);
        for (int i = 0; i < elements; ++i)
        {
            const float x = i % 20 * 49, y = i / 20 * 68;
            ofSetHexColor(0xFFFFFFFF);
            globes[i % globes.size()].draw(x, y, 82, 82);
            ofSetHexColor(0xFFFFF6E0);
            font.drawString(names[i % std::size(names)], x, y + 68);
        }
        if (triangles.empty())
            for (const Quad& quad : getGatheredFrame().quads)
                for (const int corner : {0, 1, 2, 0, 2, 3})
                    triangles.push_back(quad[corner]);
        endFrame();
    }

    void drawPlainly() const    // what else OpenGL has to know is left from the last frame
    {
        glVertexPointer(2, GL_FLOAT, sizeof(Vertex), &triangles[0].x);
        glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), &triangles[0].u);
        glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), &triangles[0].color);
        glClear(GL_COLOR_BUFFER_BIT);
        glDrawArrays(GL_TRIANGLES, 0, static_cast<int>(triangles.size()));
    }

private:
    static constexpr const char* names[] = {"Waterfalls", "Earthquake", "Lighthouse", "Snowflakes", "Mechanical"};
    std::vector<ScalingImage> globes{40};
    ScalingFont font;
    std::vector<Vertex> triangles;
};

template <class Draw> double measure(Draw draw)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < frames / rounds; ++i)
    {
        draw();
        glutSwapBuffers();
    }
    glFinish();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}
}

int main()
{
    AppGlutWindow window;
    if (!window.open("Board", width, height))
        return 1;
    ScreenMetrics metrics;
    TexturePages textures;
    Board board;
    board.draw();
    if (drawCallsOfLastFrame() != 1)
    {
        std::fprintf(stderr, "The board takes %d calls\n", drawCallsOfLastFrame());
        return 1;
    }

    // In turns, so that both meet the same load of the machine.
    double ours = 0, plain = 0;
    for (int i = 0; i < rounds; ++i)
    {
        ours += measure([&] { board.draw(); });
        plain += measure([&] { board.drawPlainly(); });
    }
    std::printf("board-rate: %.0f frames/s\n", frames / ours);
    std::printf("board-plain-rate: %.0f frames/s\n", frames / plain);
    std::printf("board-ratio: %.2f of the plain call\n", plain / ours);
}
