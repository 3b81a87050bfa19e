/*
 * Sells locked games for mana and shows an advertisement for them. "quest_unlock" leads through
 * handleBuyRequest to offerUnlock, which hands the question, the price and the callbacks to the
 * ManaSale. "promote_game" stores the game in the config; a later event on the right screen takes
 * it out and calls promote, and a confirmed advertisement comes back through dialogClosed into the
 * same offerUnlock. offeredGame carries the game from promote to dialogClosed, and promoMode tells
 * offerUnlock that the offer came from the advertisement.
 */
#include "shop/purchases/UnlockGameWidget.h"

#include "core/Application.h"
#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "game/IQuorvGame.h"
#include "game/state/GameFlow.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>

namespace
{
constexpr DialogTag promotionTag = 4;
const char* const startTimeKey = "social_net_session_begin";
const char* const waitingKey = "quest_promo_waiting";    // until the player is back, if need be after the next start
const char* const usualPromotion = "message_box/message_box_quests_advert.xml";

// A missing member and an empty one both give the fallback, provided that the missing one reads as
// empty text.
std::string readOr(const JsonDocument& params, const std::string& member, const std::string& fallback)
{
    const std::string text = params.child(member).asString();
    return text.empty() ? fallback : text;
}

bool isOnJourney()    // and not at a new element
{
    const Game* const game = gameFlow()->getCurrentGame();
    return getCurrentLayoutName() == "Groups" && game && game->isMainEpisode();
}
}

UnlockGameWidget::UnlockGameWidget()
{
    for (const char* event :
         {"quest_unlock", "promote_game", "event_return_to_game_from_reaction", "event_layout_did_change"})
        EventDispatcher::instance().subscribe(event, this);
    // promote compares this time with a game's last advertisement, so each new widget opens a new
    // period in which it may be shown.
    config().setInt(startTimeKey, static_cast<uint32_t>(currentTime()));
}

bool UnlockGameWidget::onEvent(const Event& event)
{
    // One event carries JSON and the other plain text; a payload of another type gives null here
    // and the event's own branch is passed over.
    const auto* const request = event.data.as<JsonDocument>();
    const auto* const game = event.data.as<std::string>();
    if (event.name == "quest_unlock" && request)
        handleBuyRequest(*request);
    else if (event.name == "promote_game" && game)
    {
        config().setString(waitingKey, *game);
        config().save();    // the episode asks only once
    }
    // What was found comes first.
    const std::string promoted = config().getString(waitingKey);
    if (promoted.empty() || !isOnJourney() || getMessageQueue()->hasMessage("REACTION_ELEMENTS"))
        return false;
    // The request is used up before promote decides. If promote then shows nothing, the game has
    // to be requested again.
    config().setString(waitingKey, "");
    promote(promoted);
    return false;
}

// What is for sale

std::string UnlockGameWidget::getUnlockParams(const std::string& package) const
{
    const Game* const game = gameFlow()->getGame(package);
    return game ? getPropertyOr(game->getEpisode(), "unlock_params", "") : "";
}

bool UnlockGameWidget::isUnlocked(const std::string& package) const
{
    const Game* const game = gameFlow()->getGame(package);
    return game && game->isPlayable();
}

std::string UnlockGameWidget::getGameKind(const std::string& package) const
{
    const Game* const game = gameFlow()->getGame(package);
    return game ? game->getGameType() : "";
}

bool UnlockGameWidget::isKidsLocked(const JsonDocument& params) const
{
    return gameFlow()->isHiddenByKidsSafe(params.child("game").asString());
}

// One fitting mode is enough; an empty list fits no kind of game.
bool UnlockGameWidget::matchesSellMode(const JsonDocument& params) const
{
    const std::vector<JsonNodeRef> modes = params.child("sellMode").children();
    return std::ranges::any_of(modes, [](const JsonNodeRef& mode)
                               { return parseGameType(mode.asString()) == Device::instance()->getGameType(); });
}

// The most special price counts.
int UnlockGameWidget::getUnlockPrice(const std::string& game) const
{
    const int usual = 50;
    if (game.empty())
        return 0;
    const std::string kind = getGameKind(game), type = Device::instance()->getGameTypeName();
    // The first key that exists decides, from this game on this type of device down to the general
    // default. A value of 0 doesn't pass the search on to the next key but gives the usual 50.
    for (const std::string& key :
         {"price_unlock_game_" + game + "_" + type, "price_unlock_game_" + game, "price_unlock_" + kind + "_" + type,
          "price_unlock_" + kind, "price_unlock_def_" + type, std::string("price_unlock_def")})
        if (config().has(key))
            return config().getInt(key) ? static_cast<int>(config().getInt(key)) : usual;
    return usual;
}

// The sale

void UnlockGameWidget::handleBuyRequest(const JsonDocument& request)
{
    if (request.isEmpty())
        return;
    offeredGame = request.child("game").asString();
    const std::string text = getUnlockParams(offeredGame);
    if (text.empty())
        return;

    // The kids' lock is asked before the sell mode, so a hidden game brings up the PIN message and
    // no offer. Where the sell mode doesn't fit, the player reads the unlock message without a
    // chance to buy.
    const JsonDocument params(text);
    if (isKidsLocked(params))
        showMessageBox(nullptr, 0, "PINCODE_TITLE", "MESSAGEBOX_CONTINUE");
    else if (matchesSellMode(params))
        offerUnlock(params);
    else
        showMessageBox(nullptr, 0, readOr(params, "unlockMsg", ""), "MESSAGEBOX_CONTINUE");
}

void UnlockGameWidget::offerUnlock(const JsonDocument& params)
{
    const std::string game = params.child("game").asString();
    if (isUnlocked(game))
        return;
    // The game named in the parameters replaces the one from the request, and price, callbacks and
    // dialogClosed's statistics follow it.
    offeredGame = game;

    const std::string text = readOr(params, promoMode ? "promoMsg" : "unlockMsg", "");
    const std::string buyLine = readOr(params, "buyMsg", "UNLOCK_PUZZLE_BY_MANA");
    sale.offer(
        {.price = static_cast<uint32_t>(getUnlockPrice(game)),
         .question = localizedText(text) + "\n" + localizedText(buyLine),
         .noManaText = readOr(params, "bankMsg", "ENOUGH_MANA"),
         .tellsPriceFirst = true,
         .goesOnAfterBank = true,
         .isOpen = [this, game] { return !getGameKind(game).empty() && !isUnlocked(game); },
         .onPaid =
             [this, game, wasPromoted = promoMode]
         {
             unlockForMana(game);
             if (wasPromoted)
                 Application::instance()->handleCommand("play_episode", {game, "MainMenu", "PlayMenu", "QuestsMenu"});
         }});
    promoMode = false;
}

void UnlockGameWidget::unlockForMana(const std::string& game)
{
    // The argument is evaluated before the call, so the game has been unlocked by the time the
    // event is sent.
    sendEvent("e_game_unlocked_for_mana", gameFlow()->unlockGame(game, true));
}

// The advertisement: at most once for each game since the program was started, and one thing at a time.

void UnlockGameWidget::promote(const std::string& game)
{
    const std::string text = getUnlockParams(game), lastShow = "quest_promo_last_show_" + game;
    const JsonDocument params(text);
    const IQuorvGame* const product = getGameObject();
    if ((product && product->isOtherNewsWaiting()) || text.empty() || isUnlocked(game) || !matchesSellMode(params))
        return;

    offeredGame = game;
    const std::string layout = readOr(params, "promoDialog", usualPromotion);
    // Started at 1000 and shown at 1010, a game is held back because 1000 is less than 1010; a
    // start at 1020 lets it through again. The times are kept per game, while promoShown holds
    // back any second box.
    if (promoShown || config().getInt(startTimeKey) < config().getInt(lastShow) ||
        !Device::instance()->fileExists(getAspectPath(layout)))
        return;

    promoShown = true;
    sendStatistic("STAT_GAME_PROMO_SHOWN", game);
    showMessageBoxOfType(layout, this, promotionTag, " ", " ", " ");
    config().setInt(lastShow, static_cast<uint32_t>(currentTime()));
}

void UnlockGameWidget::dialogClosed(Dialog* dialog, DialogTag tag)
{
    if (tag != promotionTag)
        return;
    // Cleared for every answer, or a declined advertisement would block all later ones.
    promoShown = false;
    const JsonDocument params(getUnlockParams(offeredGame));
    if (getAnswer(dialog) != JMessageBox::LeftButton || isUnlocked(offeredGame) || params.isEmpty())
        return;
    // Set before offerUnlock, which reads it to choose "promoMsg" and to start the game after
    // payment.
    promoMode = true;
    offerUnlock(params);
    sendStatistic("STAT_GAME_PROMO_CONFIRMED", offeredGame);
}
