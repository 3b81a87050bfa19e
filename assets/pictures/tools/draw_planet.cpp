// Draws every element in its place on the planet, and tells the game where its pictures belong.
//
//   draw_planet FONT PLACES PARTS LIST FOLDER ICONS...
//
// PLACES is planet/places.txt, which says how to write a place. PARTS holds pictures made of planet/: the ground,
// tables, fences and the like by name and width, and elements that are no emoji. LIST is the planet.xml to write, the
// pictures go to FOLDER, ICONS are the lists of icons/elements*.txt.

#include "DrawnPictures.h"
#include "EmojiFont.h"
#include "Icon.h"
#include "Lines.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iostream>
#include <map>
#include <numbers>
#include <span>
#include <sstream>
#include <stdexcept>

namespace
{
constexpr float middleOfPlanet = 1000;    // of its picture
constexpr float sun = 318;                // where it stands, in degrees clockwise from the top
constexpr int margin = 38;                // for shadow, foot and foam
const Pixel shadowColor = {0x16 / 255.0f, 0x20 / 255.0f, 0x4c / 255.0f, 1};
const Pixel foamColor = {0xe6 / 255.0f, 0xf6 / 255.0f, 1, 1};

// `picture` is part of a file's name in PARTS, `distance` is from the middle of the planet up to
// the middle of the cloud. The position in the list gives the layer its number, so a new order
// renames the layers.
struct Cloud
{
    const char* picture;
    float distance;
};
const Cloud clouds[] = {{"large", 935}, {"small", 950}, {"long", 945}, {"puff", 960},
                        {"small", 955}, {"puff", 955},  {"small", 975}};

// Polar coordinates: `angle` goes clockwise from the top, `distance` from the middle of the planet
// to the middle of the element. `size` is the longer side before turning.
struct Place
{
    std::string name;
    float angle = 0, distance = 0, size = 0;
    // `floats` leaves out the shadow; `swims` fades the foot and adds foam, and wins if both are
    // set. `isDrawn` takes the picture from PARTS instead of the icon lists.
    bool floats = false, swims = false, flip = false, isDrawn = false;
    std::string prop;    // that it stands on, with its width
    float rise = 0;      // of the prop above the foot
};

Place parsePlace(const std::string& name, const std::string& text)
{
    // In pixels; a prop that isn't listed has a rise of 0.
    static const std::map<std::string, float> rises = {{"bed", 4}, {"carpet", 4}, {"road", 8}, {"fence", 26}};
    Place place;
    place.name = name;
    std::istringstream words(text);
    for (std::string word; words >> word;)
    {
        std::string width;
        if (word == "at")
            words >> place.angle >> place.distance;
        else if (word == "size")
            words >> place.size;
        else if (word == "floats")
            place.floats = true;
        else if (word == "swims")
            place.swims = true;
        else if (word == "flip")
            place.flip = true;
        else if (word == "drawn")
            place.isDrawn = true;
        else if (word == "on" && words >> word >> width)
        {
            // "on fence 120" gives "fence_120", a file's name in PARTS without its ending, and a
            // rise of 26. The width stays text because it only serves in that name.
            place.prop = word + "_" + width;
            place.rise = rises.contains(word) ? rises.at(word) : 0;
        }
        else
            throw std::runtime_error("unknown word \"" + word + "\"");
    }
    // A word where a number belongs stops the loop before the end of the text, and a missing size
    // is still 0.
    if (!words.eof() || place.size <= 0)
        throw std::runtime_error("expected \"at ANGLE DISTANCE size N\"");
    return place;
}

// Without what is empty round it.
Picture cut(const Picture& picture)
{
    const Box box = findShape(picture);
    // An empty picture must stop here, since drawUpright divides by the longer side of the result.
    if (box.right <= box.left)
        throw std::runtime_error("the picture is empty");

    Picture shape(box.right - box.left, box.bottom - box.top);
    shape.draw(picture, -box.left, -box.top);
    return shape;
}

// Without the columns and rows that are empty on both sides, so that its middle stays.
Picture withoutMargins(const Picture& picture)
{
    // Half the size is the most that can go; each visible pixel can only lower it. In a picture
    // 100 wide with visible columns 20 to 69, the margin is min(20, 30) = 20 and 60 columns
    // remain.
    int marginX = picture.width / 2, marginY = picture.height / 2;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (picture.at(x, y).a > 0.5f / 255)
            {
                marginX = std::min({marginX, x, picture.width - 1 - x});
                marginY = std::min({marginY, y, picture.height - 1 - y});
            }
    Picture shape(picture.width - 2 * marginX, picture.height - 2 * marginY);
    shape.draw(picture, -marginX, -marginY);
    return shape;
}

Picture turned(const Picture& picture, float scale, float angle, bool flip = false)
{
    const float radians = angle * std::numbers::pi_v<float> / 180;
    // The sides of the upright rectangle round the turned picture. 100 by 40 turned by 30 degrees
    // needs 100 * 0.866 + 40 * 0.5, so 107 across, and 100 * 0.5 + 40 * 0.866, so 85 down.
    const float across = std::abs(std::cos(radians)) * scale, along = std::abs(std::sin(radians)) * scale;
    Picture result(static_cast<int>(std::ceil(picture.width * across + picture.height * along)),
                   static_cast<int>(std::ceil(picture.width * along + picture.height * across)));
    result.drawTurned(picture, result.width / 2.0f, result.height / 2.0f, scale, angle, flip);
    return result;
}

// Warm below the sun, blue across from it.
Pixel lightAt(float angle)
{
    // 1 right below the sun at 318 degrees, -1 across from it at 138, and 0 at 48 and 228. There
    // both tones have faded to white, so the switch between them shows no seam.
    const float light = std::cos((angle - sun) * std::numbers::pi_v<float> / 180), part = std::abs(light);
    const Pixel tone =
        light > 0 ? Pixel{1, 246 / 255.0f, 230 / 255.0f, 1} : Pixel{206 / 255.0f, 206 / 255.0f, 244 / 255.0f, 1};
    // No factor is above 1, so the light only takes away from a colour.
    return {1 + (tone.r - 1) * part, 1 + (tone.g - 1) * part, 1 + (tone.b - 1) * part, 1};
}

void drawShadow(Picture& canvas, float x, float y, float width)
{
    for (int v = 0; v < canvas.height; ++v)
        for (int u = 0; u < canvas.width; ++u)
        {
            // 1 on the rim of a flat ellipse round the point. For a width of 100 it reaches 47
            // pixels to each side and 10 up and down.
            const float distance = std::hypot((u + 0.5f - x) / (width * 0.44f + 3), (v + 0.5f - y) / 10);
            // Full strength up to a distance of about 0.55, then an even fall to 0 at the rim.
            const float depth = std::clamp((1 - distance) * 2.2f, 0.0f, 1.0f);
            canvas.at(u, v) = canvas.at(u, v) + shadowColor * (0.5f * depth);
        }
}

// Its foot is under water.
void sink(Picture& picture)
{
    // The upper four fifths stay whole and the last fifth fades: at a height of 100 the factor is
    // 1 at row 80, 0.5 at row 90 and 0.05 at row 99.
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            picture.at(x, y) = picture.at(x, y) * std::clamp((picture.height - y) * 5.0f / picture.height, 0.0f, 1.0f);
}

void drawFoam(Picture& canvas, float x, float y, float width)
{
    for (int v = 0; v < canvas.height; ++v)
        for (int u = 0; u < canvas.width; ++u)
        {
            // The middle of the ellipse is 4 pixels above the foot, and its half height is 9.
            const float across = (u + 0.5f - x) / (width * 0.45f), down = (v + 0.5f - y + 4) / 9;
            const float distance = std::hypot(across, down);
            // A ring: strongest at a distance of 1, gone a sixth to either side.
            const float strength = std::clamp(1 - std::abs(distance - 1) * 6, 0.0f, 1.0f);
            // Only the front arc is drawn, because the upper one would run across the element.
            if (down > 0.25f)
                canvas.at(u, v) = foamColor * (0.85f * strength) + canvas.at(u, v) * (1 - 0.85f * strength);
        }
}

// Collects the layers of the planet as XML while it saves their pictures. The constructor already
// writes ground and clouds, so they come before the elements in the list; save() has to follow the
// last addElement(), or later ones are missing in the file.
class Planet
{
public:
    Planet(const std::string& font, const std::string& parts, const std::string& folder,
           std::span<char* const> iconLists)
        : font(font), parts(parts), folder(folder)
    {
        // If a name comes twice, the later text replaces the earlier one.
        forEachLine(iconLists, [this](const Line& line) { icons[line.name] = line.text; });
        addGround();
        int number = 0;
        for (const Cloud& cloud : clouds)    // all at the top: the game lets them drift round the planet
            addCloud(cloud, ++number);
    }

    void addElement(const Place& place)
    {
        const Picture picture = draw(place);
        const float radians = place.angle * std::numbers::pi_v<float> / 180;
        savePicture(picture, toFileName(place.name));
        // Rows count downwards, hence the minus before the cosine. An angle of 90 and a distance
        // of 900 give x = 1900 and y = 1000.
        addLayer(place.name, toFileName(place.name), picture, middleOfPlanet + place.distance * std::sin(radians),
                 middleOfPlanet - place.distance * std::cos(radians));
    }

    void save(const std::string& path) const { writeFile(path, list.str()); }

private:
    // In quarters: while the game reads a picture, it takes twice its memory.
    void addGround()
    {
        const Picture ground = loadPng(parts + "/ground.png");
        // Expects an even width and height, since whole halves leave out an odd last column or
        // row.
        const int width = ground.width / 2, height = ground.height / 2;
        for (int number = 0; number < 4; ++number)
        {
            // The numbers 0 to 3 go left to right, then down: top left, top right, bottom left,
            // bottom right.
            const int left = number % 2 * width, top = number / 2 * height;
            Picture quarter(width, height);
            quarter.draw(ground, -left, -top);
            const std::string name = "ground_" + std::to_string(number + 1);
            savePicture(quarter, name);
            addLayer(name, name, quarter, left + width / 2.0f, top + height / 2.0f);
        }
    }

    void addCloud(const Cloud& cloud, int number)
    {
        // The fixed zero gives two digits for numbers up to 9.
        const std::string name = "cloud_0" + std::to_string(number);
        const Picture picture = loadPng(parts + "/clouds_" + cloud.picture + ".png");
        savePicture(picture, name);
        addLayer(name, name, picture, middleOfPlanet, middleOfPlanet - cloud.distance);
    }

    void savePicture(const Picture& picture, const std::string& name) const
    {
        saveDrawnPicture(picture, folder + "/" + name + ".png");
    }

    void addLayer(const std::string& name, const std::string& file, const Picture& picture, float x, float y)
    {
        // Callers give the middle, the list holds the top left corner: x = 1900 with a width of
        // 120 is written as 1840.
        list << "<Layer name=\"" << name << "\" path=\"planet/" << file << "\" x=\""
             << std::lround(x - picture.width / 2.0f) << "\" y=\"" << std::lround(y - picture.height / 2.0f)
             << "\" width=\"" << picture.width << "\" height=\"" << picture.height << "\"/>\n";
    }

    Picture drawUpright(const Place& place)
    {
        Picture picture;
        if (place.isDrawn)
            picture = loadPng(parts + "/elements_" + toFileName(place.name) + ".png");
        else
        {
            const auto icon = icons.find(place.name);
            if (icon == icons.end())
                throw std::runtime_error("there is no such element");
            // The canvas is larger than the icon, and cut() takes off what stays empty.
            picture = Picture(400, 400);
            Icon::parse(icon->second).draw(picture, font, 200, 200, 256);
        }
        picture = cut(picture);
        // Measured after cutting: 200 by 100 with a size of 80 is scaled by 0.4 to 80 by 40. The
        // angle is 0 here because draw() turns the element together with its prop and shadow.
        return turned(picture, place.size / std::max(picture.width, picture.height), 0, place.flip);
    }

    // In the light of its place, on its shadow or in the water, its head away from the centre.
    Picture draw(const Place& place)
    {
        Picture picture = drawUpright(place);
        // Without a prop this has a width of 0, which adds nothing to the size below.
        const Picture prop = place.prop.empty() ? Picture() : loadPng(parts + "/" + place.prop + ".png");
        Picture result(std::max(picture.width, prop.width) + 24, picture.height + 2 * margin);
        // The row just below the element. A height of 80 puts it at 118 in a result 156 high.
        // Equal margins above and below keep the middle of the element in the middle of the
        // result.
        const float middle = result.width / 2.0f, foot = picture.height + margin;
        // The prop comes first, so that the element stands before it. Its middle is 16 - rise
        // below the foot: 12 below for a carpet, 10 above for a fence.
        if (prop.width > 0)
            result.draw(prop, std::lround(middle - prop.width / 2.0f),
                        std::lround(foot + 16 - place.rise - prop.height / 2.0f));
        // The order matters: fading changes the element itself before it is drawn, a shadow has to
        // lie under it, and foam goes over it.
        if (place.swims)
            sink(picture);
        else if (!place.floats)
            drawShadow(result, middle, foot - 1, picture.width);
        result.draw(picture, std::lround(middle - picture.width / 2.0f), margin);
        if (place.swims)
            drawFoam(result, middle, foot, picture.width);

        // Done before turning and on everything together, so prop, shadow and foam get the same
        // light. Alpha stays.
        const Pixel light = lightAt(place.angle);
        for (Pixel& pixel : result.pixels)
            pixel = {pixel.r * light.r, pixel.g * light.g, pixel.b * light.b, pixel.a};
        // Both steps keep the middle, by which addElement() places the picture.
        return withoutMargins(turned(result, 1, place.angle));
    }

    EmojiFont font;
    std::string parts, folder;
    // The text of each icon by element name; it is parsed when an element is drawn.
    std::map<std::string, std::string> icons;
    std::ostringstream list;
};

}    // namespace

int main(int count, char** values)
{
    try
    {
        // The program's name, five arguments and at least one list of icons.
        if (count < 7)
            throw std::runtime_error("draw_planet: unknown arguments, see draw_planet.cpp");
        // Must come first, as the constructor of Planet already saves pictures there.
        std::filesystem::create_directories(values[5]);
        Planet planet(values[1], values[3], values[5], std::span(values, count).subspan(6));
        forEachLine({values + 2, 1}, [&](const Line& line) { planet.addElement(parsePlace(line.name, line.text)); });
        // An error in any place skips this, so the list is written only when all elements are
        // drawn.
        planet.save(values[4]);
        removeFormerPictures("planet");
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << "\n";
        return 1;
    }
    return 0;
}
