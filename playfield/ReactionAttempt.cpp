/*
 * Decides what happens when two elements are brought together and carries it out. attemptReaction
 * looks up the result and then asks in turn about light, elements and room; the first obstacle
 * ends the attempt with a box. A pair without result goes to miss(), which tells listeners and
 * plays sounds, while a success goes to react(), which changes the game and opens the reaction
 * screen. That screen gets its data through the message queue, so the message must be there before
 * the layout changes.
 */
#include "playfield/ReactionAttempt.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/JEvent.h"
#include "core/JsonDocument.h"
#include "core/Random.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "media/sound/SoundManager.h"
#include "progression/artifacts/ArtifactMng.h"
#include "ui/CommandHandler.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/text/TextTable.h"

#include <set>
#include <utility>

namespace
{
// A good of the shop spares the player the reactions that were made already.
bool isRepetition(const Game& game, const ReactionSource& source)
{
    const Commodity* protection = findCommodity("disable_repetitions");
    // A reaction never made, or a player without the good, is no repetition.
    if (game.getMadeCount(source) == 0 || !protection || protection->getAmount() == 0)
        return false;
    std::string flashing = "disable_repetitions";
    // Sent before the last test, so the item also flashes in games that use up elements, where the
    // reaction then goes on.
    sendEvent("event_statusbar_item_flash", nullptr, &flashing);
    return !game.usesUpElements();    // where elements are used up they have to be made again
}

// Each name is followed by a comma, elements first: "Fire" and "Earth" making "Lava" give
// "Fire,Earth,Lava," and a line break.
std::string toAchievementText(const ReactionMessage& message)
{
    std::string text;
    for (const ReactionMessage::Element& element : message.elements)
        text += element.name + ",";
    for (const ReactionMessage::Result& result : message.results)
        text += result.name + ",";
    return text + "\n";
}

// Why the game can't make the reaction now; "" when it can.
std::string findRefusal(Game& game, const ReactionSource& source, const ReactionResult& result)
{
    constexpr int groupCapacity = 10;
    // Missing elements are named before missing room, so the player sees one reason at a time.
    if (!game.hasSourceElements(source))
        return "no_enough_ele";
    return game.hasFreeSlots(source, result, groupCapacity) ? "" : "no_free_slot";
}

void react(GameFlow& flow, ReactionMessage message, const ReactionSource& source, const ReactionResult& result,
           EventPointer screen, int manaForGroup)
{
    Game& game = *flow.getCurrentGame();
    message.game = flow.getCurrentGameName();
    // Asked before makeReaction, because afterwards the opened elements may include these results.
    // A result that comes twice stays twice in the message.
    for (const std::string& name : result.names)
        message.results.push_back({name, !game.getOpenedElements().contains(name)});
    for (const std::string& name : std::set<std::string>(result.names.begin(), result.names.end()))
        game.markNew(name);    // saved with the find, also when the game ends before its result is shown
    // The set drops doubles, so an element combined with itself is listed as one source.
    const std::set<std::string> sources(source.names.begin(), source.names.end());
    message.sources.assign(sources.begin(), sources.end());

    // A new group shows only as a difference in this count, so it has to be taken before the
    // reaction.
    const size_t openedGroups = game.getOpenedGroups().size();
    message.cost = flow.makeReaction(source, result) ? 1 : 0;
    if (game.getOpenedGroups().size() != openedGroups)
    {
        flow.groupOpened = true;
        if (Commodity* mana = findCommodity("mana"); mana && manaForGroup > 0 && game.isMainEpisode())
            mana->add(manaForGroup, false);
    }

    SimpleMessageQueue& messages = *getMessageQueue();
    messages.clearMessages("REACTION_ELEMENTS");    // one that was never shown would hold up all that follow
    messages.addMessage("REACTION_ELEMENTS", message.toText());
    sendTextEvent("event_check_achievement", screen, toAchievementText(message));
    if (ArtifactMng* artifacts = getArtifacts())
        artifacts->notifyNewArtifacts();
    changeLayout("Reaction");
}

// The narrator comments on a miss now and then.
void sayMiss()
{
    // Counts the silent misses still to come. At 0 the voice speaks and a new count is drawn, with
    // its fraction cut off. After a draw of 7.6 the next seven misses are silent and the eighth
    // speaks again. The count is kept in the config, not in the game.
    const uint32_t left = config().getInt("voice_no_count");
    if (left == 0)
        if (SoundManager* sounds = getSoundManager())
            sounds->playIfEnabled("miss", SoundTable::Voices);
    config().setInt("voice_no_count", left == 0 ? static_cast<uint32_t>(randomFloat(5, 15)) : left - 1);
}

void miss(const Game& game, const std::string& first, const std::string& second, EventPointer screen)
{
    JsonDocument failure;
    failure.getOrCreateChild("aspect", JsonString).setString("portrait");    // whatever the screen's shape
    failure.getOrCreateChild("element1", JsonString).setString(first);
    failure.getOrCreateChild("element2", JsonString).setString(second);
    sendElementReactionFailedEvent(failure.toString(), screen);

    playSoundIfEnabled("wrong_click");
    sayMiss();

    const TextTable* texts = getTextTable();
    // The key is both names joined in the order they were given, such as "FireEarth". Without a
    // text table the remark stays empty and no box opens.
    const std::string remark = texts ? pickRandomText({first + second}, *texts).text : "";
    if (!remark.empty() && Device::instance()->getGameID() == "Quorvlund" && game.isQuest())
        showMessageBox(nullptr, 0, remark, "DISMISS");
}

}

AttemptOutcome attemptReaction(const ReactionMessage::Element& first, const ReactionMessage::Element& second,
                               EventPointer screen, int manaForGroup)
{
    GameFlow& flow = *gameFlow();
    Game* game = flow.getCurrentGame();
    if (!game)
        return AttemptOutcome::Refused;

    const ReactionSource source(first.name, second.name);
    // A repetition is given an empty result, so it ends below as a miss, just like a pair that
    // makes nothing.
    const ReactionResult result = isRepetition(*game, source) ? ReactionResult() : game->findReactionResult(source);
    if (result.names.empty())
    {
        miss(*game, first.name, second.name, screen);
        return AttemptOutcome::NoReaction;
    }

    // Only pairs that do react get this far, so a miss is never blamed on the light.
    if (!game->canMakeReaction())
    {
        Application::instance()->handleCommand("msg_box", {"no_enough_light"});
        return AttemptOutcome::NoLight;
    }
    if (const std::string reason = findRefusal(*game, source, result); !reason.empty())
    {
        dispatchCommand(Command("msg_box", {reason}, "cur_layout"));
        return AttemptOutcome::Refused;
    }
    ReactionMessage message;
    message.elements = {first, second};
    react(flow, std::move(message), source, result, screen, manaForGroup);
    return AttemptOutcome::Reaction;
}
