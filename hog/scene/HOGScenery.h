#pragma once

#include <memory>
#include <string>
#include <vector>

class HOGGame;
class HOGLayer;

// The layers of a game's picture, from back to front. They are made once; each level borrows those that it shows.
class HOGScenery
{
public:
    explicit HOGScenery(std::shared_ptr<HOGGame> game);
    ~HOGScenery();

    HOGLayer* findLayer(const std::string& name) const;    // null for "" and for what there is not

    const std::shared_ptr<HOGGame> game;
    std::vector<std::unique_ptr<HOGLayer>> layers;
};
