/*
 * Trims a row of places to the number wanted and collects its slots.
 */
#include "progression/artifacts/ArtifactPlaces.h"

#include "game/widgets/ElementSlot.h"

std::vector<ElementSlot*> takePlaces(Widget* row, size_t count)
{
    std::vector<ElementSlot*> slots;
    if (!row)
        return slots;
    for (Widget* place : row->getChildren())
    {
        place->setVisible(count > 0);
        if (count == 0)
            continue;
        // Any place uses up the count, slot or not, so fewer slots than asked for may come back.
        --count;
        if (auto* slot = dynamic_cast<ElementSlot*>(place))
            slots.push_back(slot);
    }
    row->markLayoutDirty();    // they close up
    return slots;
}
