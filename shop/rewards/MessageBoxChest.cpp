/*
 * Opens a chest once an advertisement has been watched and shows what was in it. The chest box
 * sends a request when "continue" is pressed and waits for the result; a good one draws a prize
 * from the config, adds it to the player's goods and opens a second box. Either result closes the
 * chest.
 */
#include "shop/rewards/MessageBoxChest.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "goods/CommodityManager.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <sstream>

std::vector<ChestPrize> readChestPrizes(const std::string& text)
{
    std::vector<ChestPrize> prizes;
    std::istringstream words(text);
    // Reads groups of name, weight and amount and stops at the first incomplete one: "mana 5 10
    // salt 2" gives only the mana.
    for (ChestPrize prize; words >> prize.name >> prize.weight >> prize.amount;)
        prizes.push_back(prize);
    return prizes;
}

ChestPrize drawChestPrize()
{
    Config& settings = config();
    if (settings.getBool("chest_first_time_open"))
    {
        // The first chest has a fixed bonus of name and amount, without a weight. The flag is
        // cleared here, so the next draw goes by weight.
        settings.setBool("chest_first_time_open", false);
        ChestPrize prize;
        std::istringstream(settings.getString("chest_first_time_bonus")) >> prize.name >> prize.amount;
        return prize;
    }

    const std::vector<ChestPrize> prizes = readChestPrizes(settings.getString("chest_bonuses"));
    std::vector<int> weights;
    // Weights keep the order of the prizes, so the drawn index fits both lists. A negative one
    // means that nothing was drawn and gives an empty prize.
    std::ranges::transform(prizes, std::back_inserter(weights), &ChestPrize::weight);
    const int drawn = randomByWeight(weights);
    return drawn < 0 ? ChestPrize() : prizes[drawn];
}

// What was in it

MessageBoxChestSuccess::MessageBoxChestSuccess(const Commodity* good, int amount)
    : JMessageBox("message_box/message_box_chest_success.xml"), good(good), amount(amount)
{
}

void MessageBoxChestSuccess::willAppear()
{
    JMessageBox::willAppear();
    setButtonDelegate(this, true);
    setChildText(*this, "amount", false, intToString(amount));
    // Without a good the box still shows its amount, which openChest has then set to 0.
    if (!good)
        return;
    setChildImage(*this, "img", good->info.icon);
    setChildText(*this, "text", true, good->info.longDesc);
}

void MessageBoxChestSuccess::buttonClicked(JButton*)
{
    close();
}

// The chest

MessageBoxChest::MessageBoxChest() : JMessageBox("message_box/message_box_chest.xml") {}

void MessageBoxChest::willAppear()
{
    JMessageBox::willAppear();
    setButtonDelegate(this, true);
    hearWhileShown({"event_ad_chest_result_ok", "event_ad_chest_result_fail"});
}

void MessageBoxChest::didDisappear()
{
    config().setInt("chest_last_time_shown", static_cast<uint32_t>(currentTime()));
    JMessageBox::didDisappear();
}

void MessageBoxChest::buttonClicked(JButton* button)
{
    // The box stays open after "continue", as it has to hear the result.
    if (button && button->getName() == "continue")
        sendTextEvent("event_ad_chest_clicked", nullptr, "");
    else
        close();
}

bool MessageBoxChest::onEvent(const Event& event)
{
    EventDispatcher::instance().unsubscribeAll(this);    // a film opens one chest
    if (event.name == "event_ad_chest_result_ok")
        openChest();
    close();
    return false;
}

void MessageBoxChest::openChest()
{
    const ChestPrize prize = drawChestPrize();
    Commodity* const good = findCommodity(prize.name);
    // A negative amount is raised to 0, since the cast to unsigned below would turn it into a huge
    // one.
    const int amount = good ? std::max(prize.amount, 0) : 0;
    if (good)
        good->add(static_cast<uint32_t>(amount), false);
    // The chest owns the second box, so that one lives no longer than the chest object itself.
    prizeBox = std::make_unique<MessageBoxChestSuccess>(good, amount);
    fillMessageBox(prizeBox.get(), nullptr, 0, "", "", "");
}
