#pragma once

#include "ui/Dialog.h"
#include "ui/Widget.h"

class Game;

// Tells the player when the next part of the journey opens, and when a part has no more to find: once each, as soon as
// they are back at the table. From there one click leads on.
class WayOn : public Widget, public DialogDelegate
{
public:
    WayOn() : Widget("WayOn") {}

    void didAppear() override;
    void update(double elapsedMs) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    void tellNews();
    std::string getPlacePicture(const Game& game) const;

    bool mayHaveNews = false;    // the player has just come to the table
    std::string next;            // package; "" at the end of the journey
};
