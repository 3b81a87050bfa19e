#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Colours multiplied by alpha, so that blending and scaling never draw in what is transparent.
struct Pixel
{
    float r = 0, g = 0, b = 0, a = 0;

    Pixel operator+(const Pixel& other) const { return {r + other.r, g + other.g, b + other.b, a + other.a}; }
    Pixel operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
};

struct Picture
{
    Picture(int width = 0, int height = 0) : width(width), height(height), pixels(size_t(width) * height) {}

    Pixel& at(int x, int y) { return pixels[size_t(y) * width + x]; }
    const Pixel& at(int x, int y) const { return pixels[size_t(y) * width + x]; }
    bool holds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }

    // On top of what is there; in the second way with its middle at a point, `scale` times as large and turned
    // clockwise.
    void draw(const Picture& other, int left, int top);
    void drawTurned(const Picture& other, float centerX, float centerY, float scale, float degrees, bool flip = false);

    int width, height;
    std::vector<Pixel> pixels;
};

struct Box
{
    int left, top, right, bottom;
};
Box findShape(const Picture& picture);    // round all that isn't transparent; without anything its right is 0

// All throw std::runtime_error with the file's name.
void writeFile(const std::string& path, const std::string& bytes);
Picture loadPng(const std::string& path);
void savePng(const Picture& picture, const std::string& path);
