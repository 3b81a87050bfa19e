// Draws the things of a scene, and writes what the game has to know about them.
//
//   draw_scene FONT TEXT PARTS GLOBE FOLDER FINE_FOLDER
//
// TEXT is a file of scenes/, PARTS the folder of the SVG files of its scenery, whose pictures lie in FOLDER already.
// There go the things with their masks, "visual.xml" and "logic.xml"; their outlines and the pictures for the menu go
// to FINE_FOLDER.

#include "DrawnPictures.h"
#include "EmojiFont.h"
#include "Lines.h"
#include "Thing.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>

namespace
{
struct Layer
{
    std::string file;
    int left = 0, top = 0;
};

// Where a part of the scenery belongs is told by its viewBox.
Layer findScenery(const std::string& name, const std::string& parts)
{
    // A missing file gives an empty text and so ends in the same error as one without a viewBox.
    std::ifstream file(parts + "/" + name + ".svg");
    std::ostringstream text;
    text << file.rdbuf();
    const std::string sign = "viewBox=\"";
    const size_t place = text.str().find(sign);
    if (place == std::string::npos)
        throw std::runtime_error("there is no such thing or part of the scenery");
    Layer layer = {name};
    // Only the first two numbers are read: "120 340 80 60" gives left 120 and top 340.
    std::istringstream(text.str().substr(place + sign.size())) >> layer.left >> layer.top;
    return layer;
}

// Builds the two XML texts and, beside them, the whole scene as one picture from which the menu
// pictures are cut. Each added line is drawn over the former ones, so the order of the lines
// matters, and save() has to come last.
class Scene
{
public:
    // The initialisers read the parameters, which hide the members of the same name, so they don't
    // depend on the order of the members. The folder must already hold scene.png.
    Scene(const std::string& font, const std::string& parts, const std::string& globe, const std::string& folder,
          const std::string& fineFolder)
        : font(font),
          parts(parts),
          globe(loadPng(globe)),
          folder(folder),
          fineFolder(fineFolder),
          picturePath(folder.substr(folder.rfind("/scenes/") + 1)),
          whole(loadPng(folder + "/scene.png"))
    {
        visual << "<Layer name=\"scene\" path=\"scene\"/>\n";
    }

    void addScenery(const std::string& name)
    {
        const Layer layer = findScenery(name, parts);
        visual << "<Layer name=\"" << name << "\" path=\"" << name << "\" x=\"" << layer.left << "\" y=\"" << layer.top
               << "\"/>\n";
        // Its picture is already in the folder; here it is only added to the whole scene.
        whole.draw(loadPng(folder + "/" + name + ".png"), layer.left, layer.top);
    }

    void addThing(const Thing& thing)
    {
        const std::string file = toFileName(thing.name);
        const Picture picture = thing.draw(font);
        // The text gives the middle, the layer needs the top left corner. The mask has the same
        // size and shares it.
        const int left = std::lround(thing.x - picture.width / 2.0f),
                  top = std::lround(thing.y - picture.height / 2.0f);
        saveDrawnPicture(picture, folder + "/" + file + ".png");
        saveDrawnPicture(thing.drawMask(font), folder + "/" + file + "_mask.png");
        whole.draw(picture, left, top);

        visual << "<Layer name=\"" << thing.name << "\" path=\"" << file << "\" mask=\"" << file << "_mask\" x=\""
               << left << "\" y=\"" << top << "\"/>\n";
        logic << "<Object class=\"hog_item\" name=\"" << thing.name << "\"><Clicker/>";
        if (thing.hasOutline)
        {
            saveDrawnPicture(thing.drawOutline(font, globe), fineFolder + "/" + file + "_outline.png");
            // The outline itself is saved in the fine folder, but the path written here is made
            // from the normal one.
            logic << "<Contours file=\"" << picturePath << "/" << file << "_outline.png\"/>";
        }
        // "Wood,Water" becomes "Wood,Water,?".
        if (!thing.recipe.empty())
            logic << "<Reaction>" << thing.recipe << ",?</Reaction>";
        logic << "</Object>\n";
    }

    void save() const
    {
        writeFile(folder + "/visual.xml", visual.str());
        writeFile(folder + "/logic.xml", logic.str());
        // Pixels are read without a check, so the scene must be at least 153 + 1060 = 1213 wide
        // and 612 high. The other cut lies within that.
        const Picture card = cut(153, 0, 1060, 612);
        saveDrawnPicture(card, fineFolder + "/card.png");
        saveDrawnPicture(toLocked(card), fineFolder + "/card_locked.png");
        saveDrawnPicture(cut(183, 142, 1000, 390), fineFolder + "/view.png");
    }

private:
    // With round corners.
    Picture cut(int left, int top, int width, int height) const
    {
        const float radius = 28;
        Picture picture(width, height);
        for (int y = 0; y < height; ++y)
        {
            for (int x = 0; x < width; ++x)
            {
                // How far the middle of the pixel lies inside the zone of a corner, 0 between the
                // corners. At x = 0 it is 27.5: halfway down the side that gives 28 - 27.5 + 0.5 =
                // 1, fully visible, but in the corner the distance is about 38.9 and the pixel
                // vanishes. Between them lies a soft rim one pixel wide.
                const float dx = std::max({radius - x - 0.5f, x + 0.5f - (width - radius), 0.0f});
                const float dy = std::max({radius - y - 0.5f, y + 0.5f - (height - radius), 0.0f});
                picture.at(x, y) =
                    whole.at(left + x, top + y) * std::clamp(radius - std::hypot(dx, dy) + 0.5f, 0.0f, 1.0f);
            }
        }
        return picture;
    }

    // Almost without colour, under a veil.
    static Picture toLocked(Picture picture)
    {
        const Pixel veil = {0x1a / 255.0f, 0x25 / 255.0f, 0x52 / 255.0f, 1};
        for (Pixel& pixel : picture.pixels)
        {
            const float gray = 0.3f * pixel.r + 0.59f * pixel.g + 0.11f * pixel.b;
            // Three quarters of the colour give way to gray of the same brightness.
            const Pixel pale = pixel * 0.25f + Pixel{gray, gray, gray, pixel.a} * 0.75f;
            // The veil is weighted by alpha and the shares add up to 1, so alpha stays and the
            // round corners remain clear.
            pixel = pale * 0.45f + veil * (0.55f * pixel.a);
        }
        return picture;
    }

    EmojiFont font;
    std::string parts;
    Picture globe;
    // `picturePath` is the folder from "scenes/" on: "out/scenes/night" gives "scenes/night".
    // Without "/scenes/" in it the search gives npos, which plus 1 is 0, and the whole path stays.
    std::string folder, fineFolder, picturePath;
    Picture whole;    // with all that lies in it
    std::ostringstream visual, logic;
};

}    // namespace

int main(int count, char** values)
{
    try
    {
        if (count != 7)
            throw std::runtime_error("draw_scene: unknown arguments, see draw_scene.cpp");
        std::filesystem::create_directories(values[6]);
        Scene scene(values[1], values[3], values[4], values[5], values[6]);
        forEachLine({values + 2, 1},
                    [&](const Line& line)
                    {
                        // A name alone is scenery; with a text after it, it is a thing.
                        if (line.text.empty())
                            scene.addScenery(line.name);
                        else
                            scene.addThing(Thing::parse(line.name, line.text));
                    });
        // Reached only if every line went well; an error before it leaves both XML files
        // unwritten.
        scene.save();
        // The stem of "scenes/night.txt" is "night".
        removeFormerPictures(std::filesystem::path(values[2]).stem());
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << "\n";
        return 1;
    }
    return 0;
}
