/*
 * Holds the widgets of one open group and puts them where a scene wants them. show() creates the
 * element images for a scene, and place() then moves these same images between two scenes without
 * creating new ones. The header widget lives as long as the panel, and its group name decides
 * whether the panel is open.
 */
#include "playfield/portrait/GroupPanel.h"

#include "game/widgets/ElementImage.h"

#include <algorithm>

void applyPlacement(Widget& widget, const Placement& placement)
{
    widget.setRect(placement.rect);
    widget.setScale(placement.scale);
    widget.setAlpha(placement.alpha);
}

GroupPanel::GroupPanel()
{
    header.showHalo = true;
    header.contentMode = JImage::AspectFit;
}

// Defined here because ElementImage is incomplete in the header, and destroying the vector of
// unique_ptr needs the whole type.
GroupPanel::~GroupPanel() = default;

void GroupPanel::show(Side side, const PanelScene& scene, const Game& game)
{
    header.setGroupName(scene.group);
    // Half of the picture lies beyond the edge of the screen; the name and the badge are in the other one.
    header.namePlace = {{side == LeftSide ? 180.0f : 60.0f, 258}, 116, 26};
    header.badgeMiddle = side == LeftSide ? 0.84f : 0.16f;
    applyPlacement(header, scene.header);
    // Destroys the former images, so pointers from find() or findAt() don't outlast a call of
    // show().
    elements.clear();
    for (const auto& [name, placement] : scene.elements)
    {
        elements.push_back(std::make_unique<ElementImage>(game.getElement(name)));
        elements.back()->willAppear();
        applyPlacement(*elements.back(), placement);
    }
}

// Scenes and images are matched by index, not by name: both scenes must list the elements in the
// order given to show(). Surplus entries are left alone.
void GroupPanel::place(const PanelScene& from, const PanelScene& to, float t)
{
    if (!isOpen())
        return;
    applyPlacement(header, lerpPlacement(from.header, to.header, t));
    const size_t count = std::min({elements.size(), from.elements.size(), to.elements.size()});
    for (size_t i = 0; i < count; ++i)
        applyPlacement(*elements[i], lerpPlacement(from.elements[i].second, to.elements[i].second, t));
}

void GroupPanel::appear()
{
    header.willAppear();
    for (const auto& element : elements)
        element->willAppear();
}

void GroupPanel::disappear()
{
    header.didDisappear();
    for (const auto& element : elements)
        element->didDisappear();
}

void GroupPanel::update(double elapsedMs)
{
    header.update(elapsedMs);
    for (const auto& element : elements)
        element->update(elapsedMs);
}

ElementImage* GroupPanel::find(const std::string& element, int copy) const
{
    // `copy` counts down on matching names alone, thanks to the order of the &&. With copy 1 the
    // second image of that name is found.
    const auto isWanted = [&](const auto& image) { return image->getElementName() == element && copy-- == 0; };
    const auto found = std::ranges::find_if(elements, isWanted);
    return found == elements.end() ? nullptr : found->get();
}

ElementImage* GroupPanel::findAt(const ofPoint& point) const
{
    // Where images overlap, the first in the list wins.
    const auto contains = [&point](const auto& element) { return element->getRect().inside(point); };
    const auto found = std::ranges::find_if(elements, contains);
    return found == elements.end() ? nullptr : found->get();
}
