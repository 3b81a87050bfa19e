#pragma once

#include "hog/model/IHOGSerialize.h"

#include <memory>
#include <string>
#include <vector>

class HOGGame;

// How a task asks for things.
enum HOGMode
{
    HOGWords = 1,
    HOGSilhouettes = 2,
    HOGRecipes = 4,
    HOGAnyMode = 7    // each task picks one
};

// What a number of tasks in a row ask for: so many objects picked at random, or those that it names.
// <Scenario id="outlines" mode="2" objects="7" of="24" repeat="3"/>
class HOGScenario : public IHOGSerialize
{
public:
    static std::unique_ptr<HOGScenario> create(const TiXmlElement* element, const HOGGame& game);
    void load(const TiXmlElement* element);
    void serialize(TiXmlElement& element) const override;
    void deserialize(const TiXmlElement* element) override;

    int objectCount() const;    // to find
    int shownCount() const;     // in the picture, with those that nobody asks for
    int pickMode() const;

    std::string id;
    int objectsAttr = 0;
    int of = 0;    // 0: all that there are
    int repeat = 1;
    int mode = 0;
    std::vector<std::string> objectNames;
    bool complete = false;

private:
    explicit HOGScenario(const HOGGame& game) : game(game) {}

    const HOGGame& game;
};
