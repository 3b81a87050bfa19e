/*
 * Packs bitmaps into shared textures, the pages, and hands out the place of each. add finds room,
 * opening a page if need be, and writes the pixels with a border of one around them; a large
 * bitmap gets a page to itself. giveBack only queues a place, and clearReturned frees the queued
 * ones and drops pages that nobody uses. A place names its page by index, so slots in `pages` are
 * emptied and filled again but not moved.
 */
#include "framework/TexturePages.h"

#include "framework/AppGlutWindow.h"
#include "framework/PageRoom.h"

#include <GL/gl.h>
#include <algorithm>
#include <utility>

namespace
{
// Small, and without large pictures, so that the game takes little more memory than its pictures need.
constexpr int pageWidth = 1024, pageHeight = 512, largestShared = pageWidth * pageHeight / 4;
}

Bitmap::Bitmap(int width, int height) : width(width), height(height), pixels((width + 2) * (height + 2)) {}

uint32_t& Bitmap::at(int x, int y)
{
    // x runs from -1 to width and y from -1 to height, the border included. With a width of 4 a
    // row takes 6: (-1, -1) is at 0 and (0, 0) at 7.
    return pixels[(y + 1) * (width + 2) + x + 1];
}

// Blending at a bitmap's edge then meets its own colour again and not its neighbour on the page.
void Bitmap::repeatEdges()
{
    for (int y = 0; y < height; ++y)
    {
        at(-1, y) = at(0, y);
        at(width, y) = at(width - 1, y);
    }
    // After the sides, so that these whole rows fill the corners too.
    std::copy_n(&at(-1, 0), width + 2, &at(-1, -1));
    std::copy_n(&at(-1, height - 1), width + 2, &at(-1, height));
}

// An odd last row or column is dropped: 5 becomes 2. A side of 1 stays 1 and takes its second
// pixel from the border, so repeatEdges must have run before.
Bitmap Bitmap::halved() const
{
    Bitmap half(std::max(1, width / 2), std::max(1, height / 2));
    for (int y = 0; y < half.height; ++y)
    {
        const uint32_t* above = &at(0, 2 * y);
        const uint32_t* below = &at(0, 2 * y + 1);    // the border when there is only one row
        for (int x = 0; x < half.width; ++x)
        {
            // Two of the four bytes at a time.
            constexpr uint32_t even = 0x00FF00FF;
            // The 2 in each half rounds to the nearest: 1, 2, 2 and 2 add up to 7, and 9 >> 2 is
            // 2. The largest sum, 4 x 255 + 2 = 1022, stays within its 16 bits.
            uint32_t low = 0x00020002, high = 0x00020002;
            for (const uint32_t pixel : {above[2 * x], above[2 * x + 1], below[2 * x], below[2 * x + 1]})
            {
                low += pixel & even;
                high += pixel >> 8 & even;
            }
            // The mask takes away the bits that the shift moved from the upper half into the
            // lower.
            half.at(x, y) = (low >> 2 & even) | (high >> 2 & even) << 8;
        }
    }
    half.repeatEdges();
    return half;
}

class TexturePages::Page
{
public:
    Page(int width, int height, bool shared);
    ~Page();
    void write(const Bitmap& bitmap, int x, int y);    // with its border

    unsigned id = 0;
    int width, height;
    bool shared;
    PageRoom room;
    TexturePlace white;
};

TexturePages::Page::Page(int width, int height, bool shared)
    : width(width), height(height), shared(shared), room(width, height)
{
    // Without a window id stays 0: room is still dealt out, but write and the destructor leave GL
    // alone.
    if (!AppGlutWindow::instance())
        return;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // The order of the window's own pixels, which software renderers copy fastest.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, nullptr);
}

TexturePages::Page::~Page()
{
    if (id && AppGlutWindow::instance())
        glDeleteTextures(1, &id);
}

void TexturePages::Page::write(const Bitmap& bitmap, int x, int y)
{
    if (!id)
        return;
    glBindTexture(GL_TEXTURE_2D, id);
    // x and y mean the first pixel inside the border, so the upload starts one before them.
    glTexSubImage2D(GL_TEXTURE_2D, 0, x - 1, y - 1, bitmap.width + 2, bitmap.height + 2, GL_BGRA,
                    GL_UNSIGNED_INT_8_8_8_8_REV, bitmap.pixels.data());
}

TexturePages::TexturePages() = default;
TexturePages::~TexturePages() = default;

TexturePlace TexturePages::add(const Bitmap& bitmap)
{
    const TexturePlace place = findRoom(bitmap.width, bitmap.height);
    pages[place.texture]->write(bitmap, place.x, place.y);
    written = true;
    return place;
}

TexturePlace TexturePages::findRoom(int width, int height)
{
    const int widthWithBorder = width + 2, heightWithBorder = height + 2;
    // The area counts as well as the sides: 400 x 400 would fit on a page, but 402 x 402 = 161604
    // is more than a quarter of it, 131072, so it gets its own.
    if (widthWithBorder > pageWidth || heightWithBorder > pageHeight ||
        widthWithBorder * heightWithBorder > largestShared)
        return {openPage(widthWithBorder, heightWithBorder, false), 1, 1, width, height};

    for (size_t i = 0; i < pages.size(); ++i)
        if (pages[i] && pages[i]->shared)
            if (const auto place = pages[i]->room.take(widthWithBorder, heightWithBorder))
                return {static_cast<int>(i), place->x + 1, place->y + 1, width, height};

    openPage(pageWidth, pageHeight, true);
    // The new page holds nothing but its white pixel. The limits above must keep bitmaps small
    // enough to fit beside it, or this would go on without end.
    return findRoom(width, height);
}

int TexturePages::openPage(int width, int height, bool shared)
{
    const auto slot = std::find(pages.begin(), pages.end(), nullptr);
    // Worked out before emplace_back, which can make the iterator invalid.
    const int index = slot - pages.begin();
    if (slot == pages.end())
        pages.emplace_back();
    pages[index] = std::make_unique<Page>(width, height, shared);

    if (shared)
    {
        Bitmap white(1, 1);
        white.at(0, 0) = 0xFFFFFFFF;
        white.repeatEdges();
        // The first piece of an empty page, so there is room without asking.
        const PixelRect place = *pages[index]->room.take(white.width + 2, white.height + 2);
        pages[index]->white = {index, place.x + 1, place.y + 1, white.width, white.height};
        pages[index]->write(white, place.x + 1, place.y + 1);
    }
    return index;
}

void TexturePages::giveBack(const TexturePlace& place)
{
    if (!place)
        return;
    const std::lock_guard guard(returnedLock);
    // The page is not touched here: until clearReturned runs, the room stays taken and its pixels
    // are not overwritten.
    returned.push_back(place);
}

// May delete textures, so it belongs on the thread that has the GL context.
void TexturePages::clearReturned()
{
    const std::lock_guard guard(returnedLock);
    for (const TexturePlace& place : returned)
    {
        auto& page = pages[place.texture];
        if (page->shared)
            page->room.giveBack({place.x - 1, place.y - 1, place.width + 2, place.height + 2});
        // A page of its own held one bitmap and goes at once. A shared one goes when the white
        // pixel alone is left, so no later entry can point to it, as long as each place is given
        // back once.
        if (!page->shared || page->room.countTaken() == 1)    // the white pixel
            page.reset();
    }
    returned.clear();
}

TexturePlace TexturePages::getWhitePixel(int preferredTexture)
{
    const bool exists = preferredTexture >= 0 && preferredTexture < static_cast<int>(pages.size());
    // White from the texture already in use spares a change of texture. A page of its own has no
    // white pixel, so another must serve.
    if (exists && pages[preferredTexture] && pages[preferredTexture]->shared)
        return pages[preferredTexture]->white;
    for (const auto& page : pages)
        if (page && page->shared)
            return page->white;
    return pages[openPage(pageWidth, pageHeight, true)]->white;
}

bool TexturePages::takeWritten()
{
    // Tells of a write once, then starts afresh.
    return std::exchange(written, false);
}

void TexturePages::bind(int texture)
{
    const Page& page = *pages[texture];
    glBindTexture(GL_TEXTURE_2D, page.id);
    glMatrixMode(GL_TEXTURE);
    glLoadIdentity();
    // Texture coordinates can then be given in pixels of the page: 512 on a width of 1024 becomes
    // 0.5. The matrix mode is still GL_TEXTURE afterwards.
    glScalef(1.0f / page.width, 1.0f / page.height, 1);
}
