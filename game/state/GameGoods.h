#pragma once

#include "goods/ManaSale.h"

#include <string>

class GameFlow;

// What play spends and earns.
class GameGoods
{
public:
    explicit GameGoods(GameFlow& flow) : flow(flow) {}

    void useHint(int number);                                      // 1, 2 or 3
    void rewardEpisode();                                          // mana for its end
    bool unlockGhostElement(const std::string& name, int cost);    // for mana; offers the shop when there is too little

private:
    GameFlow& flow;
    ManaSale sale;
};

int hintCommodityCount(int number);
bool isFinalMarkingActive();    // bought for a time, as the next one
bool isNonPairedMarkingActive();
