#include "shop/rewards/MessageBoxFortune.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/FormatTime.h"
#include "core/JsonDocument.h"
#include "core/LocalizedText.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "goods/BonusPackReward.h"
#include "goods/CommodityManager.h"
#include "ui/Screens.h"
#include "ui/animation/AnimationController.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <numeric>
#include <set>
#include <utility>

namespace
{
constexpr int sectorCount = 8;
constexpr int starSector = 1;
constexpr int starCount = 3;
const char* const starsKey = "fortune_jackpot_stars";
const char* const lastFreeSpin = "fortune_last_free_spin_time";
const char* const rewardMessage = "TEASER_Q2_FIN_CAPTION";
const char* const star = "_JACKPOT_";

float toDegrees(float radians)
{
    return normalizeAngle(radians * 180 / pi);
}

int readNumber(JsonNodeRef object, const char* member, int fallback)
{
    return static_cast<int>(object.child(member).asIntOr(fallback));
}

std::string slotName(int sector)
{
    return "slot_" + std::to_string(sector);
}

uint32_t getSecondOfUpdate()
{
    return static_cast<uint32_t>(currentTime());
}

// Until the next free turn, in seconds; 0: now. A clock that was set back does no harm.
int64_t getWait()
{
    const uint32_t since = getSecondOfUpdate() - config().getInt(lastFreeSpin),
                   wait = config().getInt("fortune_free_spin_cooldown");
    return since > wait ? 0 : static_cast<int64_t>(wait) - since + 1;
}
}

bool isFreeSpinWaiting()
{
    return getWait() == 0;
}

void MessageBoxFortune::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Layout::loadFromXml(basePath, element);
    const auto* const countdown = findChildOf<Label>("countdown");
    countdownFormat = countdown ? localizedText(countdown->getText()) : "%s";
}

void MessageBoxFortune::willAppear()
{
    Layout::willAppear();
    setButtonDelegate(this, true);
    spin.reset();
    spinMs = 0;
    winningIndex = -1;
    shownWait = -1;
    turnWheel();
    refreshSpinButtons();

    fillWheel(readSlots());
    for (int place = 1; place <= starCount; ++place)
        if (Widget* const price = findChild("price_" + std::to_string(place), true))
            setChildText(*price, "txt", false, intToString(jackpotMana[starCount - place]));
    jackpotStars = std::clamp(config().getSignedInt(starsKey), 0, starCount);
    showJackpotStars();
}

// Whoever closes the window while the wheel turns has paid for the turn, too.
void MessageBoxFortune::willDisappear()
{
    if (spin.isRunning())
        giveSpinReward();
    spin.reset();
    Layout::willDisappear();
}

// The prizes

std::vector<FortuneSlot> MessageBoxFortune::readSlots()
{
    const JsonDocument table(config().getString("fortune_wheel_slots"));
    std::vector<FortuneSlot> slots;
    for (const JsonNodeRef entry : table.root().children())    // names may repeat
    {
        FortuneSlot slot = {entry.name(), readNumber(entry, "quantity", 1), readNumber(entry, "appear_prob", 10),
                            readNumber(entry, "choose_prob", 10)};
        if (slot.name == star)
            slot.appearProb = 100'000'000;    // always there
        slots.push_back(slot);

        for (int count = 1; count <= starCount; ++count)
            jackpotMana[count - 1] =
                readNumber(entry, ("mana" + std::to_string(count)).c_str(), jackpotMana[count - 1]);
        if (const JsonNodeRef pack = entry.child("bonus_pack"))
            chestPackName = pack.asStringOr("free_bonus_smallest");
    }
    return slots;
}

// The first one, which is the star, comes to its own sector.
void MessageBoxFortune::fillWheel(std::vector<FortuneSlot> pool)
{
    std::vector<int> sectors(sectorCount);
    std::iota(sectors.begin(), sectors.end(), 0);
    for (int i = sectorCount - 1; i > 0; --i)
        std::swap(sectors[i], sectors[randomIndex(i + 1)]);
    std::iter_swap(sectors.begin(), std::ranges::find(sectors, starSector));

    for (int sector = 0; sector < sectorCount; ++sector)
        setChildVisible(slotName(sector), false);
    wheelSlots.clear();
    for (const int sector : sectors)
    {
        std::vector<int> weights;
        std::ranges::transform(pool, std::back_inserter(weights), &FortuneSlot::appearProb);
        const int drawn = randomByWeight(weights);
        if (drawn < 0)
            break;
        wheelSlots.push_back({pool[drawn], sector});
        pool.erase(pool.begin() + drawn);
        showSlot(wheelSlots.back());
    }
}

void MessageBoxFortune::showSlot(const PlacedSlot& slot)
{
    Widget* const place = findChild(slotName(slot.sector), true);
    if (!place)
        return;
    place->setVisible(true);
    for (Widget* const child : place->getChildren())
        child->setVisible(child->getName() == slot.name);
    Widget* const prize = place->findChild(slot.name);
    if (!prize)
        return;
    prize->transform.setRotation(slot.sector * 360.0f / sectorCount);
    const std::set<std::string> uncounted = {star, "_CHEST_", "_SPIN_", "disable_repetitions"};
    const Commodity* const good = findCommodity(slot.name);
    const std::string unit = good && good->worksForHours() ? "\u00A0" + localizedText("FORMAT_TIME_HOUR") : "";
    setChildText(*prize, "txt", false, uncounted.contains(slot.name) ? "" : intToString(slot.quantity) + unit);
}

void MessageBoxFortune::showJackpotStars()
{
    Widget* const stars = findChild("stars", true);
    for (int number = 1; stars && number <= starCount; ++number)
        if (Widget* const place = stars->findChild("star" + std::to_string(number), true))
        {
            place->setChildVisible("star_full", jackpotStars >= number);
            place->setChildVisible("star_empty", jackpotStars < number);
        }
}

void MessageBoxFortune::onBack()
{
    if (!spin.isRunning())
        Layout::onBack();
}

// Turning

void MessageBoxFortune::refreshSpinButtons()
{
    const int64_t wait = getWait();
    const bool isFree = wait == 0, isResting = !spin.isRunning();
    setChildVisible("spin_free", isResting && isFree);
    setChildVisible("spin", isResting && !isFree);
    setChildVisible("spin_disabled", !isResting);
    setChildVisible("back", isResting);    // whoever left now would lose the turn
    setChildVisible("countdown", !isFree);
    if (wait == shownWait)
        return;
    shownWait = wait;
    if (auto* const countdown = findChildOf<Label>("countdown"))
        countdown->setText(false, formatString(countdownFormat, formatTime(wait, countdown->getTextColor())));
    if (Widget* const button = findChild("spin", true))
        setChildText(*button, "price", false, config().getString("fortune_spin_price"));
}

void MessageBoxFortune::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    refreshSpinButtons();
    if (!spin.isRunning())
        return;
    for (spinMs += elapsedMs; spinMs >= FortuneSpin::stepMs && spin.isRunning(); spinMs -= FortuneSpin::stepMs)
    {
        const bool wasTurning = !spin.hasArrived();
        spin.step();
        if (wasTurning && spin.hasArrived())
            playWinAnimation();
    }
    turnWheel();
    if (!spin.isRunning())
        giveSpinReward();
}

void MessageBoxFortune::turnWheel()
{
    if (Widget* const table = findChild("wheel_table", true))
        table->transform.setRotation(toDegrees(-spin.getAngle()));
    if (Widget* const arrow = findChild("wheel_arrow", true))
        arrow->transform.setRotation(toDegrees(spin.getDeflection()));
}

int MessageBoxFortune::pickWinner() const
{
    std::vector<int> weights;
    std::ranges::transform(wheelSlots, std::back_inserter(weights), &FortuneSlot::chooseProb);
    return randomByWeight(weights);
}

void MessageBoxFortune::buttonClicked(JButton* button)
{
    const std::string name = button ? button->getName() : "";
    const bool isFree = name == "spin_free";
    const int winner = isFree || name == "spin" ? pickWinner() : -1;
    if (winner < 0 || spin.isRunning() || (isFree && getWait() > 0))
        return;
    if (isFree)
        config().setInt(lastFreeSpin, getSecondOfUpdate());
    else if (!sale.charge(config().getInt("fortune_spin_price")))
        return;
    startSpin(winner);
}

void MessageBoxFortune::startSpin(int winner)
{
    winningIndex = winner;
    const float tenDegrees = 0.17453293f;    // it stops from 10 degrees before to 30 after the start of a sector
    spin.start(10 + randomIndex(10), wheelSlots[winner].sector,
               randomFloat(-2 * tenDegrees, 2 * tenDegrees) + tenDegrees);
    spinMs = 0;
    refreshSpinButtons();
}

// Winning

void MessageBoxFortune::playWinAnimation()
{
    Widget* const place = findChild(slotName(wheelSlots[winningIndex].sector), true);
    if (auto* const animation = place ? place->findChildOf<AnimationController>("win_anim") : nullptr)
        animation->play(true);
}

void MessageBoxFortune::giveSpinReward()
{
    const FortuneSlot prize = wheelSlots.at(std::exchange(winningIndex, -1));
    if (prize.name == star)
    {
        ++jackpotStars;
        showJackpotStars();
        dispatchCommand(Command("play", {""}, "blink"));
        config().setInt(starsKey, jackpotStars);
        if (jackpotStars >= starCount)
            payJackpot();
    }
    else if (prize.name == "_CHEST_")
        showBonusPackReward(nullptr, getCommodities()->getBonusPack(chestPackName), rewardMessage, nullptr);
    else if (prize.name == "_SPIN_")
        config().setInt(lastFreeSpin, 0);
    else
        giveGood(prize.name, prize.quantity);
}

void MessageBoxFortune::giveGood(const std::string& name, int quantity)
{
    Commodity* const good = findCommodity(name);
    if (!good)
        return;
    rewardPack = {};
    rewardPack.items.push_back({good, quantity, true});
    showBonusPackReward(nullptr, &rewardPack, rewardMessage, nullptr);
}

void MessageBoxFortune::payJackpot()
{
    if (jackpotStars < 1)
        return;
    const int mana = jackpotMana[std::min(jackpotStars, starCount) - 1];
    jackpotStars = 0;
    config().setInt(starsKey, 0);
    showJackpotStars();
    giveGood("mana", mana);
}

bool MessageBoxFortune::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name != "back")
        return false;
    payJackpot();
    changeLayout("back", "crossfade");
    return true;
}
