/*
 * Registers the falling game and its tutorial hand under their class names.
 */
#include "core/Factory.h"
#include "minigames/RegisterMinigames.h"
#include "minigames/falling/RozevOrez.h"
#include "minigames/falling/TutorialHand.h"

void registerFalling()
{
    registerFactory<RozevOrez>("RozevOrez");
    registerFactory<TutorialHand>("TutorialHand");
}
