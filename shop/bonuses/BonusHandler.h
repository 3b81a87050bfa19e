#pragma once

#include "core/Factory.h"
#include "core/JsonDocument.h"
#include "goods/BonusPack.h"

#include <functional>
#include <optional>
#include <string>

// Runs a free bonus of the shop whose type is "custom". The bonus names the class.
class BonusHandler : public im::FactoryObject
{
public:
    enum Result
    {
        NotDue = -1,
        Due = 0,    // grant the pack
        Failed = 1
    };
    using ResultCallback = std::function<void(const std::string& bonusKey, int result, const std::string& text)>;

    virtual void init(JsonNodeRef bonus) {}
    virtual bool isAvailable() const { return true; }
    virtual BonusPack* getBonusPack() { return pack ? &*pack : nullptr; }
    virtual std::string getButtonText() const { return "custom"; }    // texts are keys
    virtual std::string getDescText() const { return "custom"; }
    virtual std::string getIconName() const { return "custom"; }    // the list looks for "ICON_" and this name
    virtual std::string getRewardMessage() const { return "custom"; }
    virtual void perform(const std::string& bonusKey) {}    // the player has pressed the button
    // Whether the reward is due. The answer comes last in here or later; it may delete the handler.
    virtual void check(const std::string& bonusKey, ResultCallback done) { done(bonusKey, NotDue, ""); }

protected:
    std::optional<BonusPack> pack;
};
