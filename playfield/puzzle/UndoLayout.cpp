/*
 * Plays the undoing of a reaction in two timed stages. On appearing, the products spiral with
 * their trails into the middle of the field; a delayed command then starts the second stage, which
 * replaces them with the ingredients sliding apart into a row, and a last one hands over. In the
 * message of an undo the roles are swapped: sources holds the products and results the
 * ingredients. If the game is not found, the next update asks for the playing screen instead.
 */
#include "playfield/puzzle/UndoLayout.h"

#include "core/Application.h"
#include "core/Log.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementWidget.h"
#include "ui/animation/Actions.h"
#include "ui/animation/ParticleWidget.h"
#include "ui/animation/WidgetEffectors.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr double whirlMs = 2500, slideMs = 1000;

// Once around the centre and a little more, closer and closer.
std::vector<ofPoint> makeWhirl(const ofPoint& centre, float startDegrees)
{
    const int steps = 32;
    const float radius = 256, turn = 380;
    std::vector<ofPoint> points;
    for (int step = 0; step < steps; ++step)
    {
        // Step 0 lies 248 from the centre (256 * 31 / 32) and each step comes 8 closer while
        // turning 11.875 degrees, so step 31 is at distance 0.
        const float distance = radius * (1 - (step + 1.0f) / steps);
        points.push_back(centre + vectorFromAngle(startDegrees + turn * step / steps) * distance);
    }
    points.push_back(centre);
    return points;
}

float easeThereAndBack(float t)
{
    // Goes 0, 1, 0 for t = 0, 0.5, 1, so a repeated effector ends where it starts and the loop has
    // no jump.
    return std::sin(pi * t);
}
}

void UndoLayout::willAppear()
{
    ReactionPlayback::willAppear();
    hasReaction = gameFlow()->getGame(message.game) != nullptr;
    if (!hasReaction)
        return ofLog(OF_WARNING, "screen %s: there is no reaction to take back", layoutId);

    // Has to be settled before showProducts(), which puts its widgets into the field.
    field = findChild("field", true);
    if (!field)
        field = this;
    showProducts();
    decorate();
    sendLater("stage_2", whirlMs);
}

void UndoLayout::update(double elapsedMs)
{
    if (!hasReaction)
        Application::instance()->handleCommand("game_layout", {});
    ReactionPlayback::update(elapsedMs);
}

bool UndoLayout::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name == "stage_2")
        showSources();
    else if (name == "end")
        handOver();
    else
        return ReactionPlayback::handleCommand(name, params);
    return true;
}

void UndoLayout::sendLater(const std::string& command, double delayMs)
{
    auto action = std::make_unique<ActionSendCmd>();
    action->command = Command(command, {}, "cur_layout");
    action->delay = delayMs;
    addEffector(std::move(action));
}

ElementWidget* UndoLayout::createElementWidget(Widget* parent, int index, const std::string& element)
{
    auto image = std::make_unique<ElementWidget>(element);
    // The plain pointer is taken before the move empties image; it stays good until ownedWidgets
    // is cleared.
    ElementWidget* const created = image.get();
    created->setName("ele_" + intToString(index));
    created->willAppear();
    created->didAppear();
    parent->addChild(created, 200);
    addOwnedWidget(std::move(image));
    return created;
}

// What had come of the reaction

void UndoLayout::showProducts()
{
    const Game& game = *gameFlow()->getGame(message.game);
    const int start = randomIndex(360);
    const int count = static_cast<int>(message.sources.size());
    for (int i = 0; i < count; ++i)
    {
        if (!game.getElement(message.sources[i]))
            continue;
        // Unknown elements are skipped but keep their place in the circle: with three products and
        // a start of 90 the angles are 90, 210 and 330, whichever of them is missing.
        const float degrees = start + 360.0f / count * i;
        addTrail(i, degrees);
        whirl(createElementWidget(field, i, message.sources[i]), degrees);
    }
}

void UndoLayout::addTrail(int index, float startDegrees)
{
    auto trail =
        std::make_unique<ParticleWidget>("par_" + intToString(index), getPropertyOr(this, "particleSystemName", ""));
    trail->localpos = false;
    trail->willAppear();
    trail->didAppear();
    field->addChild(trail.get(), 199);
    // The same angle as the element's gives the same path, so the trail stays with it.
    whirl(trail.get(), startDegrees);
    addOwnedWidget(std::move(trail));
}

void UndoLayout::whirl(Widget* widget, float startDegrees)
{
    // Hidden until its effectors start, so that it is not seen where it was created before the
    // path takes hold of it.
    widget->setVisible(false);
    auto show = std::make_unique<EffectorWidgetSetVisible>(true);
    show->setTarget(widget);
    addEffector(std::move(show));
    addEffector(std::make_unique<ActionColor>(widget, 0x00FFFFFF, 0xFFFFFFFF, 500));

    auto move =
        std::make_unique<ActionMoveSpline>(widget, makeWhirl(field->getBounds().getCenter(), startDegrees), whirlMs);
    move->center = true;
    addEffector(std::move(move));
}

// The wind rose grows and breathes.
void UndoLayout::decorate()
{
    Widget* decoration = findChild("reaction", true);
    if (!decoration)
        return;
    const auto scale = [](Widget* widget, float from, float to, double duration, EffectorModifier modifier) {
        return std::make_unique<ActionScale>(widget, ofPoint{from, from, from}, ofPoint{to, to, to}, duration,
                                             modifier);
    };
    const float grown = 1.25f;
    for (Widget* child : decoration->getChildren())
    {
        addEffector(scale(child, 0.8f, grown, 1000, easeLinear));
        // Starts when the growth ends, from the same scale of 1.25, dips to 1.15 after a second
        // and returns.
        auto breath = std::make_unique<ActionRepeat>(scale(child, grown, 1.15f, 2000, easeThereAndBack));
        breath->delay = 1000;
        addEffector(std::move(breath));
    }
    addEffector(std::make_unique<EffectorWidgetAlpha>(decoration, 0, 1 / 3.0f, 0, 1));
}

// What it was made of

void UndoLayout::showSources()
{
    // Destroys the products and trails of the first stage; pointers to them are invalid from here
    // on.
    ownedWidgets.clear();
    const ofPoint centre = field->getBounds().getCenter();
    const int count = static_cast<int>(message.results.size());
    for (int i = 0; i < count; ++i)
    {
        Widget* image = createElementWidget(field, i, message.results[i].name);
        const float width = image->getBounds().width, gap = 4;
        const ofPoint middle = image->getBounds().getCenter();
        image->setPosition(centre - middle);

        const float row = count * width + (count - 1) * gap;
        const float left = i * width + std::max(i - 1, 0) * gap;    // the first two touch
        // Shifts the image from the middle to its place in the row: a single one 60 wide has left
        // 0 and row 60, so 0 + 30 - 30 = 0 and it stays. The time is in seconds here, hence the
        // division.
        addEffector(EffectorWidgetMove::createMoveBy(image, {left + middle.x - row / 2, 0}, 0, slideMs / 1000));
    }
    sendLater("end", slideMs);
}
