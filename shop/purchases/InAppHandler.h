#pragma once

#include "core/Factory.h"

#include <string>

// Turns a product that was paid for into goods.
class InAppHandler : public im::FactoryObject
{
public:
    explicit InAppHandler(const std::string& inAppName) : inAppName(inAppName) {}
    virtual bool apply(const std::string& storeId, const std::string& receipt) = 0;    // false: nothing was given
    virtual bool isConsumable() const = 0;    // false for what is bought once and stays

protected:
    const std::string inAppName;    // of the setting that describes the product
};

// Gives the packs that the product's setting names.
class InAppHandlerBonusPack : public InAppHandler
{
public:
    using InAppHandler::InAppHandler;
    bool apply(const std::string& storeId, const std::string& receipt) override;
    bool isConsumable() const override;
};
