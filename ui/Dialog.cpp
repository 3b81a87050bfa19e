/*
 * Places a dialog, animates its coming and going and changes the music while it is shown.
 * savedRect keeps its resting place: willAppear starts from it, the effector in appearChain moves
 * the widget, and effectorFinished puts it back. close sets closing, runs the same effector
 * backwards and calls advance on the owning manager, if there is one.
 */
#include "ui/Dialog.h"

#include "core/Xml.h"
#include "framework/Batch.h"
#include "framework/ScreenMetrics.h"
#include "media/sound/MusicManager.h"
#include "media/sound/SoundManager.h"
#include "ui/Alignment.h"
#include "ui/ChildLayout.h"
#include "ui/DialogManager.h"
#include "ui/animation/EffectorWidget.h"

#include <utility>

Dialog::Dialog(const std::string& name) : Widget(name) {}

Dialog::~Dialog() = default;

void Dialog::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    animate = getXmlAttribute(element, "animate", animate);
    playList = getXmlAttribute(element, "play_list", playList);
    // AlignWhole alone counts as no anchor, so arrangeChildren leaves the dialog out and doesn't
    // disturb its animation.
    ownAnchor = std::exchange(anchor, AlignWhole);
    place();
}

// Its anchor counts whatever else stands there: the dialog before it may still be going.
void Dialog::place()
{
    const ofRectangle room = getParent() ? getParent()->getBounds() : ScreenMetrics::instance().getDesignRect();
    const ofPoint place = placeAlone(getRect(), ownAnchor, room.width, room.height);
    setPositionXY(place.x, place.y);
    savedRect = getRect();
}

void Dialog::setHeight(float height)
{
    const float more = height - savedRect.height;
    if (more == 0)
        return;
    // Both rectangles change by the same amount, as an animation may hold the visible one
    // elsewhere: 40 more units move each up by 20.
    savedRect.y -= more / 2;
    savedRect.height = height;
    ofRectangle rect = getRect();
    rect.y -= more / 2;
    rect.height = height;
    setRect(rect);
}

void Dialog::willAppear()
{
    Widget::willAppear();
    const bool isSized = savedRect.width != 0 || savedRect.height != 0;
    const bool isPartOfScreen = getParent() && ownedByParent;
    // The closing animation may have left the widget elsewhere, so it starts again from its saved
    // place.
    if (isSized)
        setRect(savedRect);
    if (!isSized || isPartOfScreen)
        place();    // now that it has the size of its contents, or its parent
    animateWith(easeSinDiminish, 200, false);
    appearChain.update(0);    // its first picture already shows the start of the animation
    closing = false;

    sendEvent("e_dialog_show", this);
    playSound("sfx_dlg_appear", this);
    MusicManager* music = getMusicManager();
    if (!playList.empty() && music)
    {
        previousPlayList = music->getCurrentPlayList();
        music->setPlayList(playList);
    }
}

void Dialog::didDisappear()
{
    // Emptied as it is restored, so a second call doesn't set the music again.
    if (!previousPlayList.empty())
        getMusicManager()->setPlayList(std::exchange(previousPlayList, ""));
    Widget::didDisappear();
    sendEvent("e_dialog_hide", this);
}

void Dialog::close()
{
    if (closing || (owner && owner->getCurrentDialog() != this))
        return;
    closing = true;
    animateWith(easeSinExpand, 150, true);
    if (owner)
        owner->advance();
    playSound("sfx_dlg_dismiss", this);
}

void Dialog::finishClose()
{
    willDisappear();
    didDisappear();
}

void Dialog::dismiss()
{
    if (closing)
        return;
    // If onClose closes the dialog itself, the close after it returns at once.
    onClose();
    close();
}

void Dialog::animateWith(EffectorModifier modifier, double duration, bool backwards)
{
    // Clearing first lets a close replace an appearance that still runs. Without an effector the
    // chain stays empty.
    appearChain.clear();
    std::unique_ptr<EffectorWidget> effector = createEffectorByName(animate);
    if (!effector)
        return;

    effector->modifier = modifier;
    effector->duration = duration;
    effector->delegate = this;
    effector->setTarget(this);
    if (backwards)
        effector->reverse();
    appearChain.addEffector(std::move(effector));
}

bool Dialog::touchDown(const ofPoint& point)
{
    return isAnimating() || Widget::touchDown(point);
}

void Dialog::update(double elapsedMs)
{
    appearChain.update(elapsedMs);
    if (isAnimating())
        answerAtOnce();
    Widget::update(elapsedMs);
}

void Dialog::effectorFinished(Effector*)
{
    // While it closes, the rectangle stays as the animation left it, instead of jumping back to
    // its place.
    if (!closing)
        setRect(savedRect);    // exactly where its layout put it
}

bool Dialog::isAnimating() const
{
    return !appearChain.isFinished();
}

void Dialog::playSound(const std::string& key, const Widget* widget)
{
    if (const std::string sound = getPropertyOr(widget, key, ""); !sound.empty())
        playSoundIfEnabled(sound);
}
