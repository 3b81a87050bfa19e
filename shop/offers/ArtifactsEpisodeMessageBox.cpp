/*
 * Shows the artifacts listed in names, one slot each, and words the box by whether the current
 * game can be opened. The list has to be set before the box appears, since willAppear reads it to
 * lay out the slots. The same pass counts the opened artifacts; a full count marks the game as
 * openable and saves it before the texts are chosen.
 */
#include "shop/offers/ArtifactsEpisodeMessageBox.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "progression/artifacts/ArtifactMng.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

namespace
{
// The key's text, with the name of the part before this one.
std::string formatEpisodeText(const std::string& key)
{
    const GameFlow& flow = *gameFlow();
    const LogicEpisode* const former =
        flow.packageList.getEpisode(flow.packageList.lookupLink(flow.getCurrentGameName()));
    return formatString(localizedText(key), former ? localizedText(getPropertyOr(former, "gameName", "")) : "");
}
}

ArtifactsEpisodeMessageBox::ArtifactsEpisodeMessageBox(const std::string& layoutFile)
    : JMessageBox(layoutFile.empty() ? "message_box/message_box_artifact_episode.xml" : layoutFile)
{
}

void ArtifactsEpisodeMessageBox::willAppear()
{
    JMessageBox::willAppear();
    Widget* const content = findChild("artifacts_content", true);
    Game* const game = gameFlow()->getCurrentGame();
    if (!content || !game)
        return;

    // A name without an artifact adds nothing to the count but still belongs to names.size(), so
    // it keeps the two from being equal.
    if (showArtifacts(*content) == names.size())
    {
        game->canOpen = true;
        game->save();
    }
    if (names.size() == 3)
        sendEvent("set_ar_pos");
    game->canBeOpened() ? offerToPlay() : offerToSearch();
    layoutChildren();
}

size_t ArtifactsEpisodeMessageBox::showArtifacts(Widget& content)
{
    size_t found = 0;
    for (size_t i = 0; i < names.size(); ++i)
    {
        const Artifact* const artifact = getArtifacts()->getArtifact(names[i]);
        if (!artifact)
            continue;
        // Counted before the widgets are looked up, so a layout that lacks this slot doesn't
        // change the result.
        found += artifact->opened;
        Widget* const slot = findChild("artifact_" + std::to_string(i + 1), true);
        auto* const picture = slot ? slot->findChildOf<JImage>("img_a") : nullptr;
        if (!picture)
            continue;

        // Each name gets an equal column with its slot in the middle. With a content width of 600,
        // three names and slots 120 wide, column is 200 and x becomes 40, 240 and 440.
        const float column = content.getBounds().width / static_cast<float>(names.size());
        const float x = (column - slot->getRect().width) / 2 + column * static_cast<float>(i);
        slot->setPositionXY(x, slot->getRect().y);
        slot->setVisible(true);
        picture->setImagePath(artifact->getPicture());
        setChildText(*slot, "aname", true, artifact->name);
        slot->setChildVisible("img_check", artifact->opened);
    }
    return found;
}

void ArtifactsEpisodeMessageBox::offerToPlay()
{
    setTexts("", "MESSAGEBOX_CONTINUE", "");
    setChildText(*this, "text2", true, formatEpisodeText("YOU_DISCAVERY_EPISODE"));
    setChildVisible("text3", false);
}

void ArtifactsEpisodeMessageBox::offerToSearch()
{
    const bool isPaid = Device::instance()->getGameType() == PaidGame;
    setTexts("", "FIND_ARTIFACTS", isPaid ? "SKIP_AND_PLAY" : "SKIP_FOR_MANA");
    setChildText(*this, "text2", true, formatEpisodeText("YOU_DISCAVERY_EPISODE2"));
    setChildText(*this, "text3", true, "FOR_CONTINUE_PLAYING");
    // Filled in for a paid game too; there only scip_content is hidden.
    setChildText(*this, "txt_mana", true, std::to_string(config().getInt("mana_for_open_episode")));
    setChildVisible("text3", true);
    setChildVisible("scip_content", !isPaid);
}
