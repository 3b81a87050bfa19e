/*
 * Shows what a reaction gave and lets the player share it, look it up or go back. Appearing clears
 * the state of the last visit and reads the reaction from the message queue; the buttons are set
 * before the results are collected, as a promotion may change them, and the placing is left to a
 * subclass. The count of new elements then decides on texts, sounds and events. The game may be
 * null, in which case no results are collected. The effectors are this class's own, so it updates
 * and draws them itself.
 */
#include "playfield/reaction/LayoutReactionResult.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "game/IQuorvGame.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "media/sound/SoundManager.h"
#include "online/social/SocialPosting.h"
#include "playfield/statusbar/StatusBar.h"
#include "playfield/widgets/QuoteWidget.h"
#include "ui/animation/FlashEffector.h"
#include "ui/animation/ParticleWidget.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
// Two sister games advertise each other's elements: tags like "promo:qm" name the one where the element can be found.
std::string getPromotedGame(const std::string& tags)
{
    // "promo:qm" has its mark at 0 and the colon at 5, so the two letters from 6 on give "qm";
    // without mark or colon the answer is empty.
    const size_t mark = tags.find("promo");
    const size_t colon = mark == std::string::npos ? mark : tags.find(':', mark);
    return colon == std::string::npos ? "" : tags.substr(colon + 1, 2);
}

std::string getSisterGame()
{
    const std::string thisGame = Device::instance()->getShortGameID();
    return thisGame == "qv" ? "qm" : thisGame == "qm" ? "qv" : "";
}

std::string getSisterPage()
{
    const Device& device = *Device::instance();
    const std::string sister = getSisterGame();
    return sister == "qv" ? device.getQVLink() : sister == "qm" ? device.getQMLink() : "";
}
}

std::unique_ptr<ElementImage> LayoutReactionResult::createElementImage(const Game::ElementInfo* element)
{
    return std::make_unique<ElementImage>(element);
}

void LayoutReactionResult::addSparks(Widget& element, int index)
{
    const std::string file = getPropertyOr(this, "particleSystemName", "");
    Widget* sparks = element.adopt(std::make_unique<ParticleWidget>(intToString(index), file), 0);
    sparks->willAppear();
    // The sparks are a child of the element, so its pivot is already in their coordinates.
    sparks->setPosition(element.transform.getPivot());
}

// Appearing

void LayoutReactionResult::willAppear()
{
    Layout::willAppear();
    Widget::update(0);    // everything takes its place before the results do
    // The same screen can appear again, so the state of the last visit has to go; a leaving still
    // set would swallow the next "back".
    leaving = false;
    wikiElement.clear();
    newCount = 0;
    resultNames.clear();
    results.clear();

    showPower();
    Widget* groups = findChild("groups", true);
    Widget* elements = findChild("elements", true);
    if (!groups || !elements)
        return;
    const std::string text = getMessageQueue()->getMessage("REACTION_RESULT");
    showReaction(ReactionMessage::fromText(text), *groups, *elements);
}

void LayoutReactionResult::showPower()
{
    auto* power = findChildOf<Label>("power");
    if (!power)
        return;
    power->setVisible(config().getInt("initgame_params_light_type") != 3);
    // Whole reactions that the light still allows: power 25 at cost 10 gives 2. The floor of 1
    // prevents a division by zero.
    const uint32_t reactions = getLightPower() / std::max(getLightCost(), 1u);
    power->setText(false, formatString(localizedText("REACTION_POWER"), unsignedToString(reactions)));
}

void LayoutReactionResult::showReaction(const ReactionMessage& reaction, Widget& groups, Widget& elements)
{
    // Set first, because setupButtons() and collectResults() read the member.
    game = gameFlow()->getGame(reaction.game);
    setupButtons(reaction);
    if (game)
        collectResults(reaction);
    switchStatusBar(*this, game);
    layoutResults(game, groups, elements);

    if (auto* quote = findChildOf<QuoteWidget>("quote"))
    {
        std::vector<std::string> names;
        // If something is new, the quote is given the new names alone, otherwise the known ones.
        for (const auto& [name, isNew] : resultNames)
            if (isNew || newCount == 0)
                names.push_back(name);
        quote->setup(reaction, names);
    }
    celebrate();
    // Relies on the count from collectResults(); an undo shows neither of the two texts.
    const bool isKnown = newCount == 0 && !reaction.isUndo;
    setChildVisible("old_element", isKnown && results.size() < 2);
    setChildVisible("old_elements", isKnown && results.size() > 1);
    if (newCount > 0)
        sendEvent("event_element_discovered", this, &newCount);
    sendEvent("event_in_reaction_result", this);
}

void LayoutReactionResult::setupButtons(const ReactionMessage& reaction)
{
    const Device& device = *Device::instance();
    setChildVisible("googleplus_button", device.hasGooglePlusSupport());
    setChildVisible("twitter_button", device.hasTwitterSupport());
    setChildVisible("promo_button", false);
    setChildVisible("winshare_button", device.hasNativeShareSupport());
    setChildVisible("wiki", !config().getBool("options_kids_safe"));
    setChildVisible("share_container", !reaction.isUndo);
    setChildVisible("undone", reaction.isUndo);
    // offerToShare() takes the last entry of the log, so with an empty log there is nothing to
    // share.
    if (game && game->reactionLog.empty())
        for (const char* button : {"winshare_button", "twitter_button", "googleplus_button", "facebook_button"})
            setChildVisible(button, false);
}

void LayoutReactionResult::collectResults(const ReactionMessage& reaction)
{
    for (const auto& [name, isNew] : reaction.results)
    {
        const Game::ElementInfo* element = game->getElement(name);
        if (!element)
            continue;
        offerPromotion(*element);
        // A name that comes twice is counted and reported once but yields two results: a new one
        // listed twice gives newCount 1 and results.size() 2.
        const bool isFirst = resultNames.try_emplace(name, isNew).second;
        if (wikiElement.empty())
            wikiElement = name;
        results.push_back({element, isNew});
        if (isNew && isFirst)
        {
            ++newCount;
            tellNetworks(name);
        }
    }
}

void LayoutReactionResult::tellNetworks(const std::string& element) const
{
    // Needs game to be set, as it is while results are collected. The score is the number of
    // opened elements and is posted for the main episode alone.
    postOpenGraphElement(element);
    if (game->isMainEpisode())
        postFacebookScore(gameFlow()->countOpenedElements().opened);
}

void LayoutReactionResult::offerPromotion(const Game::ElementInfo& element)
{
    const std::string sister = getSisterGame();
    // The page is tested before the tags: in a third game the sister is "", which would equal the
    // empty answer for an element without a promotion tag.
    if (!config().getBool("internal_cross_promo") || getSisterPage().empty() || getPromotedGame(element.tags) != sister)
        return;
    setChildVisible("promo_button", true);
    setChildVisible("twitter_button", false);
    setChildVisible("googleplus_button", false);
}

// On a dark blue game white is a blow, so most of it is gone within a tenth of a second.
static float easeFlash(float t)
{
    // Over the 500 ms of the flash, t = 0.1 gives 0.65 after 50 ms and t = 0.2 gives 0.89 after
    // 100 ms.
    return 1 - std::pow(1 - t, 10.0f);
}

void LayoutReactionResult::celebrate()
{
    auto flash = std::make_unique<FlashEffector>(500);
    flash->modifier = easeFlash;
    effectors.addEffector(std::move(flash));
    effectors.update(0);    // white from the first picture on
    setChildVisible("new_element", newCount == 1);
    setChildVisible("new_elements", newCount > 1);

    SoundManager* sounds = getSoundManager();
    if (!sounds)
        return;
    sounds->playIfEnabled(newCount > 0 ? "new_element" : "old_element");
    // Without a find the voice is asked for about one time in five; with one it is asked for each
    // time.
    const float thanksChance = 0.2f;
    if (newCount > 0)
        sounds->playIfEnabled("new_element", SoundTable::Voices);
    else if (randomFloat() < thanksChance)
        sounds->playIfEnabled("voice_thanks", SoundTable::Voices);
}

// Frames

void LayoutReactionResult::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    effectors.update(elapsedMs);
}

// The flash covers all else.
void LayoutReactionResult::draw()
{
    Layout::draw();
    if (isVisible())
        effectors.draw();
}

// Commands

bool LayoutReactionResult::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name == "share")
        return offerToShare(params);
    if (name == "wiki")
    {
        Application::instance()->openWikipedia(wikiElement);
        return true;
    }
    if (name == "promo")
        openPromotion();
    if (name != "back")
        return false;

    // The first "back" sets the flag and goes on; later ones count as handled but do nothing until
    // the screen appears anew.
    if (std::exchange(leaving, true))
        return true;
    const IQuorvGame* product = getGameObject();
    if (product && product->hasPlanetNews())
        sendEvent("e_ui_hide");    // the planet takes over
    else
        goBack(params);
    return true;
}

bool LayoutReactionResult::offerToShare(const std::vector<std::string>& params)
{
    if (!game)
        return false;
    // Made at the first request and kept for later ones.
    if (!shareBox)
        shareBox = std::make_unique<MessageBoxShareReaction>();
    // back() of an empty vector is undefined, hence the test. The first parameter, if there is
    // one, is passed along.
    if (!game->reactionLog.empty())
        shareBox->offer(game->reactionLog.back(), params.empty() ? "" : params[0]);
    return true;
}

bool LayoutReactionResult::goBack(const std::vector<std::string>& params)
{
    Application::instance()->handleCommand("game_layout", params);
    return true;
}

void LayoutReactionResult::openPromotion() const
{
    if (const std::string page = getSisterPage(); !page.empty())
        Device::instance()->openURL(page);
}

void LayoutReactionResult::onPause()
{
    // The same name that takePendingLayoutName() returns; the two have to change together.
    pendingLayoutName = "Groups";
}
