/*
 * Makes three widgets of the log known to the factory under the names that layouts use for them.
 */
#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/log/CommodityPresenter.h"
#include "playfield/log/ReactionLogItem.h"
#include "playfield/log/ReactionLogWidget.h"

void registerPlayfieldLog()
{
    registerFactory<ReactionLogItem>("ReactionLogItem");
    registerFactory<ReactionLogWidget>("ReactionLogWidget");
    registerFactory<FirstVisitBonus>("FirstVisitBonus");
}
