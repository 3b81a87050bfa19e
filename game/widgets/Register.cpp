#include "core/Factory.h"
#include "game/RegisterGame.h"
#include "game/state/GameFlow.h"
#include "game/widgets/AlphabetLine.h"
#include "game/widgets/AlphabetWidget.h"
#include "game/widgets/CloudSyncProgressLabel.h"
#include "game/widgets/ElementSlot.h"
#include "game/widgets/ElementWidget.h"
#include "game/widgets/GroupImage.h"
#include "ui/widgets/DynamicImage.h"

static std::string getCurrentGameProperty(const std::string& property, const std::string& fallback)
{
    const GameFlow* games = gameFlow();
    return getPropertyOr(games ? games->getCurrentGame() : nullptr, property, fallback);
}

void registerGameWidgets()
{
    DynamicImage::currentGameProperty = getCurrentGameProperty;
    registerFactory<ElementWidget>("ElementWidget");
    registerFactory<ElementSlot>("ElementSlot");
    registerFactory<GroupImage>("GroupImage");
    registerFactory<AlphabetWidget>("AlphabetWidget");
    registerFactory<AlphabetLine>("AlphabetLine");
    registerFactory<CloudSyncProgressLabel>("CloudSyncProgressLabel");
}
