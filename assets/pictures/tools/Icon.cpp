#include "Icon.h"

#include "EmojiFont.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

namespace
{
float readNumber(std::istream& words, const std::string& change)
{
    float number = 0;
    if (!(words >> number))
        throw std::runtime_error("\"" + change + "\" needs a number");
    return number;
}

void readChange(const std::string& change, std::istream& words, Icon::Layer& layer)
{
    const auto percent = [&] { return readNumber(words, change) / 100; };

    if (change == "size")
        layer.size = percent();
    else if (change == "at")
    {
        layer.x = percent();
        layer.y = percent();
    }
    else if (change == "rotate")
        layer.angle = readNumber(words, change);
    else if (change == "flip")
        layer.flip = true;
    else if (change == "hue")
        layer.hue = readNumber(words, change);
    else if (change == "saturation")
        layer.saturation = percent();
    else if (change == "light")
        layer.light = percent();
    else if (change == "alpha")
        layer.alpha = percent();
    else if (change == "tint")
    {
        std::string color;
        words >> color;
        layer.tint = parseColor(color);
    }
    else
        throw std::runtime_error("unknown change \"" + change + "\"");
}

// The channels move along the colour wheel; the brightest and the darkest stay what they are.
Pixel turnHue(const Pixel& color, float degrees)
{
    const float high = std::max({color.r, color.g, color.b});
    const float range = high - std::min({color.r, color.g, color.b});
    if (range <= 0)
        return color;

    float hue = high == color.r   ? (color.g - color.b) / range
                : high == color.g ? 2 + (color.b - color.r) / range
                                  : 4 + (color.r - color.g) / range;
    hue += degrees / 60;
    const auto channel = [&](float offset)
    {
        const float k = std::fmod(offset + hue + 12, 6.0f);
        return high - range * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
    };
    return {channel(5), channel(3), channel(1), color.a};
}

Pixel change(const Icon::Layer& layer, const Pixel& pixel)
{
    if (pixel.a <= 0)
        return {};

    Pixel color = {pixel.r / pixel.a, pixel.g / pixel.a, pixel.b / pixel.a, pixel.a};
    if (layer.hue != 0)
        color = turnHue(color, layer.hue);

    const float gray = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    const auto finish = [&](float value, float tint)
    {
        if (layer.tint)
            value = gray < 0.5f ? tint * gray * 2 : tint + (1 - tint) * (gray * 2 - 1);
        value = gray + (value - gray) * layer.saturation;
        return std::clamp(value * layer.light, 0.0f, 1.0f) * pixel.a;
    };
    const Pixel tint = layer.tint.value_or(Pixel{});
    return Pixel{finish(color.r, tint.r), finish(color.g, tint.g), finish(color.b, tint.b), pixel.a} * layer.alpha;
}

void drawLayer(Picture& canvas, const Icon::Layer& layer, const Picture& emoji, float centerX, float centerY,
               float width)
{
    Picture changed = emoji;
    for (Pixel& pixel : changed.pixels)
        pixel = change(layer, pixel);

    canvas.drawTurned(changed, centerX + layer.x * width, centerY + layer.y * width, width * layer.size / emoji.width,
                      layer.angle, layer.flip);
}
}    // namespace

Pixel parseColor(const std::string& hexadecimal)
{
    if (hexadecimal.size() != 6 || hexadecimal.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos)
        throw std::runtime_error("\"" + hexadecimal + "\" is no colour of the form RRGGBB");
    const unsigned long rgb = std::stoul(hexadecimal, nullptr, 16);
    return {(rgb >> 16) / 255.0f, (rgb >> 8 & 255) / 255.0f, (rgb & 255) / 255.0f, 1};
}

Icon Icon::parse(const std::string& text)
{
    Icon icon;
    std::istringstream words(text);
    bool emojiFollows = true;
    for (std::string word; words >> word;)
    {
        if (emojiFollows)
        {
            icon.layers.emplace_back().emoji = word;
            emojiFollows = false;
        }
        else if (word == "+")
            emojiFollows = true;
        else
            readChange(word, words, icon.layers.back());
    }
    if (emojiFollows)
        throw std::runtime_error("an emoji is missing");
    return icon;
}

void Icon::draw(Picture& canvas, EmojiFont& font, float x, float y, float width) const
{
    for (const Layer& layer : layers)
        drawLayer(canvas, layer, font.getPicture(layer.emoji), x, y, width);
}
