/*
 * Reads the description of a thing and renders its emoji in three ways: lit and with a shadow, as
 * a solid mask, or in one flat colour on a globe. The lit picture is the base of both the finished
 * picture and the mask, so the two have the same size and fit over each other pixel by pixel. The
 * flat one skips lighting and starts from the bare emoji. Nothing is kept between calls, so each
 * one renders anew from the fields that parsing filled.
 */
#include "Thing.h"

#include "EmojiFont.h"
#include "Icon.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace
{
// Also how far the blur reaches, so a change alters both the room round the thing and the softness
// of its shadow.
constexpr int margin = 8;    // for the shadow
const Pixel night = {0x1b / 255.0f, 0x1c / 255.0f, 0x46 / 255.0f, 1};
const Pixel shadowColor = {0x0d / 255.0f, 0x10 / 255.0f, 0x35 / 255.0f, 1};
const Pixel outlineColor = {0x32 / 255.0f, 0x42 / 255.0f, 0x83 / 255.0f, 1};

// The emoji alone, its longer side `size` pixels long, in the middle of a square that holds it however it is turned.
Picture drawEmoji(const Thing& thing, EmojiFont& font, float size, float angle)
{
    const Picture& emoji = font.getPicture(thing.emoji);
    const Box box = findShape(emoji);
    const float width = box.right - box.left, height = box.bottom - box.top;
    // Measured on the visible shape, not on its picture: a shape of 100 by 50 with size 60 gives
    // 0.6.
    const float scale = size / std::max(width, height);

    Icon::Layer layer;
    layer.emoji = thing.emoji;
    layer.angle = angle;
    layer.flip = thing.flip;
    layer.saturation = 0.85f;
    // The diagonal fits at any angle, and the side is even. A scaled shape of 60 by 80 has a
    // diagonal of 100, so the side is 2 * 50 + 4 = 104.
    const int side = 2 * static_cast<int>(std::ceil(std::hypot(width, height) * scale / 2)) + 4;
    Picture canvas(side, side);

    // The shape need not stand in the middle of its picture.
    const float radians = angle * std::numbers::pi_v<float> / 180;
    // How far the middle of the shape is from that of its picture, mirrored if flipped. In a
    // picture 100 wide, a shape from 10 to 70 has its middle at 40, so at scale 0.5 this is -5, or
    // 5 when flipped.
    const float dx = ((box.left + box.right) / 2.0f - emoji.width / 2.0f) * scale * (thing.flip ? -1 : 1);
    const float dy = ((box.top + box.bottom) / 2.0f - emoji.height / 2.0f) * scale;
    // The offset turns with the emoji and is then taken away, which brings the middle of the shape
    // to the middle of the canvas.
    const float x = side / 2.0f - (dx * std::cos(radians) - dy * std::sin(radians));
    const float y = side / 2.0f - (dx * std::sin(radians) + dy * std::cos(radians));
    Icon{{layer}}.draw(canvas, font, x, y, emoji.width * scale);
    return canvas;
}

Pixel mix(const Pixel& color, const Pixel& other, float amount)
{
    // Weighting `other` by the alpha of `color` keeps transparent pixels empty and, if `other` is
    // opaque, leaves alpha as it was.
    return color * (1 - amount) + other * (color.a * amount);
}

// Spreads what is solid, or what is empty, by so many pixels in all directions.
void spread(Picture& shape, bool solid, int reach)
{
    const auto isSolid = [](const Pixel& pixel) { return pixel.a > 0.4f; };
    // Tests read this copy, or pixels just written would spread again and the reach would grow
    // without bound.
    const Picture before = shape;
    // The outermost pixels are left out because their neighbours are read without a check.
    for (int y = 1; y < shape.height - 1; ++y)
    {
        for (int x = 1; x < shape.width - 1; ++x)
        {
            const bool isAtEdge = isSolid(before.at(x - 1, y)) != solid || isSolid(before.at(x + 1, y)) != solid ||
                                  isSolid(before.at(x, y - 1)) != solid || isSolid(before.at(x, y + 1)) != solid;
            // A disc round each edge pixel is enough; inner pixels would only repeat the work.
            if (isSolid(before.at(x, y)) != solid || !isAtEdge)
                continue;
            for (int v = -reach; v <= reach; ++v)
                for (int u = -reach; u <= reach; ++u)
                    if (u * u + v * v <= reach * reach && shape.holds(x + u, y + v))
                        shape.at(x + u, y + v) = solid ? Pixel{1, 1, 1, 1} : Pixel{};
        }
    }
}

// In one direction; twice makes it round.
Picture blur(const Picture& picture, int stepX, int stepY)
{
    const float spread = 2.6f;
    Picture result(picture.width, picture.height);
    for (int y = 0; y < picture.height; ++y)
    {
        for (int x = 0; x < picture.width; ++x)
        {
            float total = 0;
            for (int i = -margin; i <= margin; ++i)
            {
                const float weight = std::exp(-i * i / (2 * spread * spread));
                // Weights outside the picture count too, so what lies there acts as transparent.
                total += weight;
                if (picture.holds(x + i * stepX, y + i * stepY))
                    result.at(x, y) = result.at(x, y) + picture.at(x + i * stepX, y + i * stepY) * weight;
            }
            result.at(x, y) = result.at(x, y) * (1 / total);
        }
    }
    return result;
}
}    // namespace

Thing Thing::parse(const std::string& name, const std::string& text)
{
    Thing thing;
    thing.name = name;
    std::istringstream words(text);
    words >> thing.emoji;
    std::string color;
    for (std::string word; words >> word;)
    {
        if (word == "at")
            words >> thing.x >> thing.y;
        else if (word == "size")
            words >> thing.size;
        else if (word == "rotate")
            words >> thing.angle;
        else if (word == "flip")
            thing.flip = true;
        else if (word == "tint")
            words >> color;
        else if (word == "shade")
            words >> thing.shade;
        else if (word == "silhouette")
            thing.hasOutline = true;
        else if (word == "recipe")
        {
            // Takes the rest of the text, spaces included, so a recipe has to come last. "Wood +
            // Water" becomes "Wood,Water".
            std::getline(words >> std::ws, thing.recipe);
            const size_t plus = thing.recipe.find(" + ");
            if (plus == std::string::npos)
                throw std::runtime_error("a recipe is \"Element + Element\"");
            thing.recipe.replace(plus, 3, ",");
        }
        else
            throw std::runtime_error("unknown word \"" + word + "\"");
    }
    // A failed number ends the loop early: after "size tint" the text isn't read to its end. A
    // missing size is still 0.
    if (!words.eof() || thing.size <= 0)
        throw std::runtime_error("expected \"emoji at X Y size N tint RRGGBB shade N\"");
    thing.tint = parseColor(color);
    // Percent in the text: 40 becomes 0.4.
    thing.shade /= 100;
    return thing;
}

Picture Thing::drawLit(EmojiFont& font) const
{
    // No larger than it must be, with the middle in the middle.
    const Picture drawn = drawEmoji(*this, font, size, angle);
    const Box shape = findShape(drawn);
    // The same amount goes from both sides, so the middle stays. With a canvas of 104 and a shape
    // from 12 to 90, left is min(12, 14) - 8 = 4 and the width 96. A negative value makes the
    // picture larger.
    const int left = std::min(shape.left, drawn.width - shape.right) - margin;
    const int top = std::min(shape.top, drawn.height - shape.bottom) - margin;
    Picture picture(drawn.width - 2 * left, drawn.height - 2 * top);
    picture.draw(drawn, -left, -top);

    const Box box = findShape(picture);
    for (int y = box.top; y < box.bottom; ++y)
    {
        const float depth = float(y - box.top) / (box.bottom - box.top);    // darker at its foot than at its head
        for (int x = box.left; x < box.right; ++x)
        {
            const Pixel& pixel = picture.at(x, y);
            const Pixel lit = {pixel.r * tint.r, pixel.g * tint.g, pixel.b * tint.b, pixel.a};
            // With a shade of 0.4 the share of night goes from 0.22 at the head to nearly 0.58 at
            // the foot.
            picture.at(x, y) = mix(lit, night, shade * (0.55f + 0.9f * depth));
        }
    }
    return picture;
}

Picture Thing::draw(EmojiFont& font) const
{
    const Picture picture = drawLit(font);
    Picture shadow(picture.width, picture.height);
    // Starting at 3 and 1 keeps the shifted reads inside the picture.
    for (int y = 3; y < shadow.height; ++y)
        for (int x = 1; x < shadow.width; ++x)
            shadow.at(x, y) = shadowColor * (0.55f * picture.at(x - 1, y - 3).a);
    shadow = blur(blur(shadow, 1, 0), 0, 1);
    shadow.draw(picture, 0, 0);
    return shadow;
}

// Between the sails of a boat is the boat, too; and a near miss is none.
Picture Thing::drawMask(EmojiFont& font) const
{
    // Growing by 12 closes gaps up to about 24 pixels wide; shrinking by 10 then leaves a rim of
    // about 2 round the thing.
    constexpr int gap = 12, near = 2;
    const Picture picture = drawLit(font);
    // The extra border gives the growing shape room; the copy below takes it off again.
    Picture shape(picture.width + 2 * gap, picture.height + 2 * gap);
    shape.draw(picture, gap, gap);
    spread(shape, true, gap);
    spread(shape, false, gap - near);

    Picture mask(picture.width, picture.height);
    for (int y = 0; y < mask.height; ++y)
        for (int x = 0; x < mask.width; ++x)
            if (shape.at(x + gap, y + gap).a > 0.4f)
                mask.at(x, y) = {1, 1, 1, 1};
    return mask;
}

Picture Thing::drawOutline(EmojiFont& font, const Picture& globe) const
{
    Picture result = globe;
    // Upright whatever the angle of the thing, though still flipped.
    Picture shape = drawEmoji(*this, font, globe.width * 0.615f, 0);
    for (Pixel& pixel : shape.pixels)
        pixel = outlineColor * pixel.a;
    result.draw(shape, (globe.width - shape.width) / 2, (globe.height - shape.height) / 2);
    return result;
}
