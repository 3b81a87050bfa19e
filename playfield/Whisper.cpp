/*
 * Counts reaction events in the main episode and, after enough of them without a new element,
 * sends up to two hints about the elements of one reaction. onEvent counts and decides; tellMore
 * fetches the pair for the first hint and keeps it for the second. An opened element or another
 * game package starts the count anew.
 */
#include "playfield/Whisper.h"

#include "game/state/GameFlow.h"
#include "goods/NotificationMng.h"

#include <array>

static constexpr std::array patience = {10, 16};    // tries in vain before the first and the second hint
static constexpr float nearEnd = 0.8f;              // of all finds; before that new things are everywhere

Whisper::Whisper() : Widget("Whisper")
{
    for (const char* event : {"event_element_opened", "event_element_reaction", "event_element_reaction_failed"})
        EventDispatcher::instance().subscribe(event, this);
}

void Whisper::startAnew()
{
    package = gameFlow()->getCurrentGameName();
    triesInVain = 0;
    told = 0;
}

bool Whisper::onEvent(const Event& event)
{
    Game* const game = gameFlow()->getCurrentGame();
    if (!game || !game->isMainEpisode())
        return false;
    if (package != game->getPackageName())
        startAnew();

    if (event.name == "event_element_opened")
    {
        startAnew();
        // The next event raises it to 0, so the first hint is due with the tenth event after that
        // one.
        triesInVain = -1;    // the reaction that opened it is yet to be told
        return false;
    }
    const Game::Progress finds = game->getProgressCounts();
    ++triesInVain;
    // told is checked first because it indexes patience. With 50 elements in all, hints come at 40
    // to 49 finds.
    if (told < patience.size() && triesInVain >= patience[told] && finds.done >= nearEnd * finds.total &&
        finds.done < finds.total)
        tellMore();
    return false;
}

void Whisper::tellMore()
{
    if (told == 0)
    {
        const LogicReactionInfo reaction = gameFlow()->getCurrentGame()->findHintReaction();
        pair.assign(reaction.source.names.begin(), reaction.source.names.end());
    }
    NotificationMng* const news = getNotifications();
    // told stays as it is, so the next event tries again.
    if (pair.empty() || !news)
        return;

    const std::string icon = "/hint/hint_1.png";
    if (told == 0)
        news->addNotification(std::make_unique<NotificationInfo2>("WHISPER_SECRET", pair.front(), icon));
    else
        news->addNotification(std::make_unique<NotificationInfo3>("WHISPER_PAIR", pair.front(), pair.back(), icon));
    ++told;
}
