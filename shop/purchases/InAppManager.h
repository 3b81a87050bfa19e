#pragma once

#include "core/Device.h"
#include "core/IReload.h"
#include "core/IUpdatable.h"
#include "core/Published.h"
#include "core/SchedulerTime.h"
#include "shop/purchases/InAppHandler.h"
#include "shop/purchases/InAppProduct.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

// Sells goods for money. Each purchase is kept in a file of this machine, whoever plays, until its goods have been
// given and the store has heard of it.
class InAppManager : public IUpdatable, public TimerListener, public IReload
{
public:
    explicit InAppManager(const std::string& path);    // of the file
    ~InAppManager() override;
    void reload() override;                         // the products, from the settings
    void requestProducts();                         // and their prices, from the store
    bool buyProduct(const std::string& storeId);    // false: the store refused. An offer may come in its place
    void onPurchasesRestored(const std::vector<RestoredPurchase>& restored);
    void update(double elapsedMs) override;
    void onTimer(double elapsedMs) override;

    // Null, or an empty text, for what isn't sold
    const StoreProduct* getProduct(const std::string& storeId) const;
    const InAppProduct* findStoreProduct(const std::string& storeId) const;
    const InAppProduct* findProduct(const std::string& inAppName) const;    // with doubled mana while that is on offer
    std::string mapProductId(const std::string& inAppName) const;
    bool isConsumable(const std::string& storeId) const;
    const std::vector<InAppProduct>& getProducts() const { return products; }            // by name
    const std::string& getCheapestManaProduct() const { return cheapestManaProduct; }    // its store id

private:
    enum Status
    {
        Unrecognised = 0,
        Bought = 1,
        Delivered = 2,     // the goods are on the disk
        Confirming = 3,    // the store is hearing of it
        Finished = 4
    };
    struct PurchaseRecord
    {
        std::string name;    // store id
        std::string receipt;
        int status = Bought;
        bool isMissed = false;    // the log tells once that its goods can't be given yet
    };

    void createHandlers();
    InAppHandler* findHandler(const std::string& storeId) const;
    void onProductsReceived();
    void tryAgainSoon();

    void onPurchaseResult(const std::string& storeId, const std::string& receipt, bool success,
                          const std::string& error);
    void onConsumeResult(const std::string& storeId, const std::string& receipt, bool success,
                         const std::string& error);
    void endPending(const std::string& storeId);
    void purchaseSucceeded(const std::string& receipt, const std::string& storeId);
    void inAppConsumed(const std::string& receipt, const std::string& storeId);

    void processPurchases();
    bool deliverPurchase(const std::string& key, PurchaseRecord& record);
    void consumePurchase(PurchaseRecord& record);
    void load(const std::string& file);
    void save();

    const std::string path;
    std::vector<StoreProduct> storeProducts;
    std::vector<InAppProduct> products;
    std::map<std::string, std::unique_ptr<InAppHandler>> handlers;    // by store id
    std::string cheapestManaProduct;
    std::set<std::string> pending;                      // on their way to the store, which hasn't answered yet
    std::map<std::string, PurchaseRecord> purchases;    // by receipt
    bool mustProcess = false;
    Published<InAppManager> published{this};
};

// A first purchase at half the price, for new players
bool isStarterKitAvailable();

inline InAppManager* getInApps()
{
    return Published<InAppManager>::get();
}
