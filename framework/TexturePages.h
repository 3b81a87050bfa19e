#pragma once

#include "core/Published.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

// A picture on its way to the graphics card: colours are multiplied by their alpha, so that it can be scaled without
// dark fringes, and the picture is framed by a border one pixel wide, so that its neighbours never shine in.
struct Bitmap
{
    int width = 0, height = 0;       // without the border
    std::vector<uint32_t> pixels;    // (width + 2) * (height + 2), 0xAARRGGBB

    Bitmap() = default;
    Bitmap(int width, int height);    // transparent
    uint32_t& at(int x, int y);       // the border is at -1 and at width, height
    const uint32_t& at(int x, int y) const { return const_cast<Bitmap*>(this)->at(x, y); }
    void repeatEdges();    // fills the border
    Bitmap halved() const;
};

// Where a picture lies: in which texture, and its pixels there.
struct TexturePlace
{
    int texture = -1;
    int x = 0, y = 0, width = 0, height = 0;
    explicit operator bool() const { return texture >= 0; }
};

// The textures of the game. Most pictures and all letters share a few pages, because changing the texture costs more
// than drawing. They outlive all pictures and fonts.
class TexturePages
{
public:
    TexturePages();
    ~TexturePages();
    static TexturePages& instance() { return *Published<TexturePages>::get(); }

    TexturePlace add(const Bitmap& bitmap);
    void giveBack(const TexturePlace& place);            // any thread; free after the next clearReturned
    void clearReturned();                                // when nothing is left to draw from them; empty pages go
    TexturePlace getWhitePixel(int preferredTexture);    // for plain shapes; in that texture when it has one
    void bind(int texture);                              // texture coordinates are pixels from now on
    bool takeWritten();                                  // whether pictures were added since it was last asked

private:
    class Page;
    TexturePlace findRoom(int width, int height);
    int openPage(int width, int height, bool shared);

    std::vector<std::unique_ptr<Page>> pages;
    bool written = false;
    std::mutex returnedLock;
    std::vector<TexturePlace> returned;
    Published<TexturePages> published{this};
};
