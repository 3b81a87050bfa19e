#pragma once

#include "game/widgets/ElementImage.h"

#include <vector>

class AlphabetWidget;

// "AlphabetLine": a row of icons in an alphabetical list.
class AlphabetLine : public Widget
{
public:
    explicit AlphabetLine(AlphabetWidget* list = nullptr) : list(list) {}

    // Adds the element's icon, here and to the items. False when the list isn't wide enough for one more.
    bool tryPlaceItem(const Game::ElementInfo& element, std::vector<ElementImage*>& items);
    bool fitToChildren(bool visibleOnly) override;

private:
    AlphabetWidget* list;
};
