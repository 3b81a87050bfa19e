/*
 * Ties the element names used in layouts to the widget classes that stand for them. Each call
 * pairs one class with one string, and the string, not the class, is what a layout has to spell. A
 * new widget needs its header above and a line here.
 */
#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/widgets/Badge.h"
#include "playfield/widgets/ConditionCheckerWidget.h"
#include "playfield/widgets/DragResetWidget.h"
#include "playfield/widgets/FrameItemTimer.h"
#include "playfield/widgets/GameProgressWidget.h"
#include "playfield/widgets/NextEpisodeWidget.h"
#include "playfield/widgets/PageController.h"
#include "playfield/widgets/ProductID.h"
#include "playfield/widgets/PromoButtonSelector.h"
#include "playfield/widgets/QuorvUniverseWidget.h"
#include "playfield/widgets/QuoteWidget.h"
#include "playfield/widgets/RewardCommodity.h"
#include "playfield/widgets/ScoreWidget.h"
#include "playfield/widgets/SynergyWidget.h"

void registerPlayfieldWidgets()
{
    // The name is shorter than that of the class.
    registerFactory<QuoteWidget>("Quote");

    registerFactory<Badge>("Badge");
    registerFactory<ArtifactsBadge>("ArtifactsBadge");
    registerFactory<EpisodeBadge>("EpisodeBadge");
    registerFactory<QuestProgressBadge>("QuestProgressBadge");

    registerFactory<ScoreWidget>("ScoreWidget");
    registerFactory<SynergyWidget>("SynergyWidget");
    registerFactory<RewardCommodity>("RewardCommodity");

    registerFactory<FrameItemTimer>("FrameItemTimer");
    registerFactory<GameProgressWidget>("GameProgressWidget");

    registerFactory<ConditionCheckerWidget>("ConditionCheckerWidget");
    registerFactory<DragResetWidget>("DragResetWidget");
    // This string lacks an "e" that the class name has; layouts that use the widget depend on
    // exactly this spelling.
    registerFactory<NextEpisodeWidget>("NextEpisodWidget");
    registerFactory<PageController>("PageController");
    registerFactory<ProductID>("ProductID");

    registerFactory<PromoButtonSelector>("PromoButtonSelector");
    // Both classes come from QuorvUniverseWidget.h and are registered separately, so a layout can
    // use either without the other.
    registerFactory<QuorvUniverseController>("QuorvUniverseController");
    registerFactory<QuorvUniverseWidget>("QuorvUniverseWidget");
}
