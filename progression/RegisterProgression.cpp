/*
 * Enters this folder's layouts, widgets and dialogs in the object factory, so that they can be
 * created from a name found in data. registerProgressionTypes() is the single way in; it registers
 * the general classes itself and then calls one static function for each group. The names are the
 * contract with the data, so a class may be renamed freely while its string has to stay.
 */
#include "progression/RegisterProgression.h"

#include "core/Factory.h"
#include "progression/ToolbarButton.h"
#include "progression/achievements/AchievementsLayout.h"
#include "progression/artifacts/ArtCompleteWidget.h"
#include "progression/artifacts/ArtifactSubmit.h"
#include "progression/artifacts/ArtifactsDesc.h"
#include "progression/artifacts/ArtifactsLandscapeLayout.h"
#include "progression/artifacts/ArtifactsPortraitLayout.h"
#include "progression/hints/ArtHintItem.h"
#include "progression/hints/HintDialog.h"
#include "progression/notifications/NotificationWidget.h"
#include "progression/quests/QuestProgress.h"
#include "progression/teasers/BlinkFullScreen.h"
#include "progression/teasers/LayoutTeaser.h"
#include "progression/teasers/TeaserElements.h"
#include "progression/teasers/TeaserTexts.h"
#include "progression/tutorials/TutorialArrow.h"
#include "progression/tutorials/TutorialHintDialog.h"
#include "progression/tutorials/TutorialShowHint.h"
#include "progression/tutorials/TutorialShowSearch.h"

static void registerArtifacts()
{
    // In this group each name equals its class name, which the compiler does not check: a typing
    // error shows only when an object is asked for by name.
    registerFactory<ArtCompleteWidget>("ArtCompleteWidget");
    registerFactory<ArtifactSubmit>("ArtifactSubmit");
    registerFactory<ArtifactsDesc>("ArtifactsDesc");
    registerFactory<ArtifactsLandscapeLayout>("ArtifactsLandscapeLayout");
    registerFactory<ArtifactsPortraitLayout>("ArtifactsPortraitLayout");
}

static void registerQuests()
{
    // All six progress classes come from the one header QuestProgress.h.
    registerFactory<Layout20thProgress>("Layout20thProgress");
    registerFactory<LayoutDuelProgress>("LayoutDuelProgress");
    registerFactory<LayoutPrincessProgress>("LayoutPrincessProgress");
    registerFactory<LayoutQADProgress>("LayoutQADProgress");
    registerFactory<LayoutSantaProgress>("LayoutSantaProgress");
    registerFactory<LayoutSurvivorProgress>("LayoutSurvivorProgress");
}

static void registerTeasers()
{
    // The name and the class differ here, as they do for "ElementImage" further down. Look for the
    // string and not the class name when searching layouts for uses.
    registerFactory<LayoutTeaser>("Teaser");
    registerFactory<BlinkFullScreen>("BlinkFullScreen");
    registerFactory<TeaserTextFromLeft>("TeaserTextFromLeft");
    registerFactory<TeaserTextAlpha>("TeaserTextAlpha");
    registerFactory<FloatingElements>("FloatingElements");
    registerFactory<TeaserElementImage>("ElementImage");
    registerFactory<FlyingElements>("FlyingElements");
}

static void registerTutorials()
{
    registerFactory<TutorialArrow>("TutorialArrow");
    // These three go by names in small letters with underscores, unlike the arrow above.
    registerFactory<TutorialShowHint>("tutorial_show_hint");
    registerFactory<TutorialShowSearch>("tutorial_show_search");
    registerFactory<TutorialHintDialog>("tutorial_hint_dialog");
}

void registerProgressionTypes()
{
    // Has to run before a layout that uses these names is built; AchievementsLayoutTest calls it
    // ahead of adding the achievements layout for this reason. A new class of this folder needs
    // its line here or in one of the groups below.
    registerFactory<AchievementsLayout>("LayoutAchievements");
    registerFactory<ArtHintItem>("ArtHintItem");
    registerFactory<HintDialog>("HintDialog");
    registerFactory<NotificationWidget>("Notification");
    registerFactory<ToolbarButton>("ToolbarButton");
    registerArtifacts();
    registerQuests();
    registerTeasers();
    registerTutorials();
}
