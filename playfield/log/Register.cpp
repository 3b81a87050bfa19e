#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/log/CommodityPresenter.h"
#include "playfield/log/ReactionLogWidget.h"

void registerPlayfieldLog()
{
    registerFactory<ReactionLogWidget>("ReactionLogWidget");
    registerFactory<FirstVisitBonus>("FirstVisitBonus");
}
