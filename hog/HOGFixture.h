/*
 * Builds a small world for tests of the hidden games, with files that exist just as texts and
 * pictures in memory. The constructor registers the types and loads the goods; a test then adds
 * games with addGame(), names the elements found with find() if it needs them, and calls
 * games().reload() to have it all read. Screens are shown through the base class.
 */
#pragma once

#include "core/Strings.h"
#include "core/Xml.h"
#include "game/OpenedElementsManager.h"
#include "goods/CommodityManager.h"
#include "goods/RegisterGoods.h"
#include "hog/RegisterHog.h"
#include "hog/model/HOGGameMng.h"
#include "playfield/RegisterPlayfield.h"
#include "ui/FakeScreens.h"
#include "ui/RegisterUi.h"

#include <string>
#include <vector>

// Games to search, made of texts in the test. Their files lie in "hog/NAME/".
class HOGFixture : public FakeScreens
{
public:
    HOGFixture()
    {
        // The types come first, because loading the goods makes them by their registered names.
        registerUiTypes();
        registerGoods();
        registerPlayfieldTypes();
        registerHogTypes();
        device.files["goods.xml"] = R"(<Commodities>
            <Commodity name="mana"/><Commodity name="hog_hint"/></Commodities>)";
        goods.load("goods.xml");
    }
    // The games are a member here and are gone before the base class is destroyed, so the screens
    // must close while they still exist.
    ~HOGFixture() override { closeAll(); }    // they save at their end

    HOGGameMng& games() { return hiddenGames; }

    // A game with things side by side: "hat key:o boat:or" also asks for the key and the boat by their outlines, and
    // for the boat by its recipe.
    void addGame(const std::string& id, const std::string& descriptor, const std::string& things = "a")
    {
        // The game's own file points to two more: the visual one places the pictures, and the
        // logic one holds the objects to search, matched by name.
        const std::string folder = "hog/" + id + "/";
        device.files[getDataPath("data/hog/" + id + ".xml")] = "<Game id='" + id + "'><Data visual='" + folder +
                                                               "visual.xml' logic='" + folder + "logic.xml'/>" +
                                                               descriptor + "</Game>";
        std::string visual = "<Layer name='wall' path='wall'/>", logic;
        int x = 0;
        for (const std::string& thing : splitString(things, " ", true))
        {
            // The kinds start at the colon, so letters of the name don't count: "boat:or" gives
            // "boat" and ":or", and "hat" leaves them empty.
            const std::string name = thing.substr(0, thing.find(':')), kinds = thing.substr(name.size());
            visual += "<Layer name='" + name + "' path='thing' x='" + std::to_string(x) + "' y='100'/>";
            logic += "<Object class='hog_item' name='" + name + "'><Clicker/>" +
                     (kinds.find('o') != kinds.npos ? "<Contours file='outline.png'/>" : "") +
                     (kinds.find('r') != kinds.npos ? "<Reaction>fire,water,?</Reaction>" : "") + "</Object>";
            x += 100;
        }
        device.files[getImagePath(folder + "visual.xml", 0)] = visual;
        device.files[getImagePath(folder + "logic.xml", 0)] = logic;
        addPicture(folder + "wall.png", 1366, 768);
        std::vector<uint32_t> thing(40 * 40, 0xFF808080);
        std::fill_n(thing.begin(), 40 * 10, 0);    // its upper quarter is transparent
        device.files[getImagePath(folder + "thing.png", 0)] = makePicture(40, 40, thing);

        list += "<Game>data/hog/" + id + ".xml</Game>";
        // The list grows with each call and the file is written anew, so it names the games added
        // so far.
        device.files[getDataPath("data/hog/hog.xml")] = "<Games>" + list + "</Games>";
    }

    // The player finds elements in the main game.
    void find(const std::vector<std::string>& elements)
    {
        // The save file is replaced, so a later call has to name the earlier elements again.
        TiXmlElement root("Elements");
        for (const std::string& name : elements)
        {
            Game::ElementInfo element;
            element.name = name;
            element.serialize(addXmlElement(&root, "Element"));
        }
        device.files[getSavePath("opened_elements_save.xml")] = xmlToText(root);
        opened.load();
    }

    OpenedElementsManager opened;
    CommodityManager goods;

private:
    HOGGameMng hiddenGames;
    std::string list;
};
