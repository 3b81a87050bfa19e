/*
 * Shows the three counts of a save, one child text for each. setProgress keeps the numbers, and
 * willAppear writes the lines again from them.
 */
#include "game/widgets/CloudSyncProgressLabel.h"

#include "core/LocalizedText.h"
#include "ui/text/Localization.h"
#include "ui/widgets/Label.h"

void CloudSyncProgressLabel::willAppear()
{
    Widget::willAppear();
    // Writes the kept numbers again, so the lines are filled at each appearance.
    setProgress(progress);
}

void CloudSyncProgressLabel::setProgress(const GameFlow::MainGameProgress& newProgress)
{
    progress = newProgress;
    showLine("main_game", progress.mainGame, "MESSAGEBOX_CLOUD_MAIN_GAME_ELEMENTS");
    showLine("quests", progress.quests, "MESSAGEBOX_CLOUD_QUESTS_ELEMENTS");
    showLine("puzzles", progress.puzzles, "MESSAGEBOX_CLOUD_PUZZLES_ELEMENTS");
}

void CloudSyncProgressLabel::showLine(const std::string& name, int count, const std::string& place)
{
    // With a count of 0 or more the plural form follows the number. A count of -1 gives "?" and
    // the general word for elements.
    const std::string elements = count < 0
                                     ? "? " + localizedText("MESSAGEBOX_CLOUD_ELEMENTS")
                                     : std::to_string(count) + " " + Localization::getPluralString(count, "ELEMENTS");
    setChildText(*this, name, false, elements + " " + localizedText(place));
    setChildVisible(name, true);
}
