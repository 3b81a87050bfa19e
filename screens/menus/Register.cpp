/*
 * Ties the tag names that layouts use to the widget classes of the menus. registerScreenMenus()
 * has to run before a layout with one of these tags is built.
 */
#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/menus/EpisodeButton.h"
#include "screens/menus/EpisodeMenu.h"
#include "screens/menus/GalleryControl.h"
#include "screens/menus/LayoutMainMenu.h"
#include "screens/menus/MainMenuGallery.h"
#include "screens/menus/MiniGamesMenu.h"
#include "screens/menus/PlayMenu.h"
#include "screens/menus/PlayMenuLandscape.h"
#include "screens/menus/ResetBtnAnimator.h"
#include "screens/menus/TreeMainGame.h"

void registerScreenMenus()
{
    registerFactory<GalleryWidget>("GalleryWidget");
    registerFactory<GalleryControl>("GalleryControl");
    registerFactory<MainMenuGallery>("MainMenuGallery");
    registerFactory<LayoutMainMenu>("LayoutMainMenu");

    registerFactory<PlayMenu>("PlayMenu");
    registerFactory<PlayMenuLandscape>("PlayMenuLandscape");
    registerFactory<TreeMainGame>("TreeMainGame");
    registerFactory<QuestsMenu>("QuestsMenu");
    registerFactory<PuzzlesMenu>("PuzzlesMenu");
    registerFactory<MiniGamesMenu>("MiniGamesMenu");
    registerFactory<EpisodeButton>("EpisodeButton");
    // The same class again under a second tag, so layouts may use either name for an episode's
    // button.
    registerFactory<EpisodeButton>("EpisodeControl");
    // The tag is shorter than the class name: a layout has to say "ResetBtnAnim".
    registerFactory<ResetBtnAnimator>("ResetBtnAnim");
}
