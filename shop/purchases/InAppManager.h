#pragma once

#include "core/Device.h"
#include "core/IUpdatable.h"
#include "core/SchedulerTime.h"
#include "shop/purchases/InAppHandler.h"
#include "shop/purchases/InAppProduct.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

// Sells goods for money. Each purchase is kept in a file of this machine, whoever plays, until its goods are delivered
// and the store has heard of it.
class InAppManager : public IUpdatable, public TimerListener
{
public:
    explicit InAppManager(const std::string& path);    // of "purchases.xml"
    void reload();                                     // the products from the settings, the purchases from the file
    void requestProducts();                            // asks the store for their prices
    bool buyProduct(const std::string& storeId);       // whether it went to the store, or an offer has taken over
    void restorePurchases();
    void update(double elapsedMs) override;
    void onTimer(double elapsedMs) override;

    // Null, or an empty text, for what isn't sold
    const StoreProduct* getProduct(const std::string& storeId) const;
    const InAppProduct* findStoreProduct(const std::string& storeId) const;
    const InAppProduct* findProduct(const std::string& inAppName) const;    // with doubled mana while that is on offer
    std::string mapProductId(const std::string& inAppName) const;
    bool isConsumable(const std::string& storeId) const;
    const std::vector<InAppProduct>& getProducts() const { return products; }    // by name
    const std::vector<StoreProduct>& getStoreProducts() const { return storeProducts; }
    const std::string& getCheapestManaProduct() const { return cheapestManaProduct; }    // its store id

private:
    struct PurchaseRecord;

    std::vector<StoreProduct> storeProducts;
    std::vector<InAppProduct> products;
    std::string cheapestManaProduct = "mana200";
};

bool isStarterKitAvailable();
