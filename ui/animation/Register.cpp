/*
 * Ties the names used in XML to the classes made for them, so that layouts can create widgets,
 * effectors and keyframe parts by tag. The strings are what layouts contain: changing one breaks
 * the layouts that use it, while a class can be renamed freely. Registration has to come before
 * the first layout that needs these names is loaded.
 */
#include "core/Factory.h"
#include "ui/RegisterUi.h"
#include "ui/animation/Actions.h"
#include "ui/animation/AnimationController.h"
#include "ui/animation/EffectorWidgetPopup.h"
#include "ui/animation/JAnimPlayer.h"
#include "ui/animation/ParticleWidget.h"
#include "ui/animation/WidgetEffectors.h"

void registerUiAnimations()
{
    registerFactory<AnimationController>("AnimController");
    registerFactory<ParticleWidget>("Particles");

    registerFactory<EffectorWidgetSetVisible>("EfxVisible");
    registerFactory<EffectorWidgetAlpha>("EfxAlpha");
    registerFactory<EffectorWidgetAlphaAmp>("EfxAlphaAmp");
    registerFactory<EffectorWidgetMove>("EfxMove");
    registerFactory<EffectorWidgetMoveLeft>("move_left");
    // Named after the direction of travel, while the class is named after the edge it starts from.
    registerFactory<EffectorWidgetMoveBottom>("move_up");
    registerFactory<EffectorWidgetMoveSin>("EfxMoveSin");
    registerFactory<EffectorWidgetRotateSin>("EfxRotateSin");
    // Resizes the widget's rectangle by one factor; "EfxScaleXY" below makes an ActionScale, which
    // is built from points and so has a value for each axis.
    registerFactory<EffectorWidgetScale>("EfxScale");
    registerFactory<EffectorWidgetScaleAmp>("EfxScaleAmp");
    registerFactory<EffectorWidgetPopup>("EfxPopup");

    registerFactory<ActionGroup>("ActionGroup");
    registerFactory<ActionChain>("ActionChain");
    registerFactory<ActionRepeat>("ActionRepeat");
    registerFactory<ActionAniImage>("EfxAniImg");
    registerFactory<ActionMoveSpline>("EfxMoveSpline");
    registerFactory<ActionRotate>("EfxRotate");
    registerFactory<ActionWait>("EfxWait");
    registerFactory<ActionScale>("EfxScaleXY");
    registerFactory<ActionButtonScale>("EfxButtonScaleXY");
    registerFactory<ActionSendCmd>("EfxSendCmd");
    registerFactory<ActionSendEvent>("EfxSendEvent");
    registerFactory<ActionColor>("EfxColor");
    registerFactory<ActionPlaySound>("EfxPlaySound");
    registerFactory<ActionMarkedForDelete>("EfxMarkedForDelete");

    // These names nest: a player holds animations, these hold targets, and targets hold frames.
    // Each level asks the factory for its children by tag and skips those it can't make.
    registerFactory<JAnimPlayer>("AnimPlayer");
    registerFactory<JAnim>("Anim");
    registerFactory<JTarget>("Target");
    registerFactory<JColorFrame>("ColorFrame");
    registerFactory<JPositionFrame>("PositionFrame");
    registerFactory<JScaleFrame>("ScaleFrame");
    registerFactory<JRotateFrame>("RotateFrame");
    registerFactory<JEventFrame>("EventFrame");
    registerFactory<JVisibleFrame>("VisibleFrame");
    registerFactory<JSkeletonFrame>("SkeletonFrame");
}
