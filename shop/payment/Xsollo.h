#pragma once

#include "platform/WinDevice32.h"
#include "shop/payment/LastingThread.h"
#include "shop/payment/XReceiveMng.h"

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

class XsolloRequest;

// What the payment service sells
struct XsolloItem
{
    std::string id;
    std::string sku;      // as the game calls it, too
    std::string price;    // "4.99"
    bool disposable = false;
};

// The payment service: its catalogue, and purchases, which the player pays for in the browser. What was paid comes from
// the game server. Its thread only waits for replies; all else happens on the main one.
class Xsollo : public PaymentClient, public LastingThread
{
public:
    explicit Xsollo(const std::string& receiptsPath);
    ~Xsollo() override;

    void retrieveItems(std::vector<StoreProduct>& products, std::function<void()> ready) override;
    bool isCatalogueEmpty() override { return catalogue.empty(); }
    bool buyItem(const std::string& productId) override;
    void addPending(const std::string& productId, const std::string& receipt) override;

    const XsolloItem* findItem(const std::string& sku) const;    // null when it isn't sold
    void setCatalogue(std::vector<XsolloItem> items) { catalogue = std::move(items); }
    void fillPrices(std::vector<StoreProduct>& products) const;
    void endOrder(const std::string& productId, const std::string& token);    // "": there is no page to pay on

private:
    void enqueue(std::shared_ptr<XsolloRequest> request);
    std::shared_ptr<XsolloRequest> takeRequest();
    void threadedFunction() override;

    std::vector<XsolloItem> catalogue;
    XReceiveMng receipts;
    std::set<std::string> orders;    // whose payment page is on its way
    std::mutex lock;
    std::deque<std::shared_ptr<XsolloRequest>> requests;
};
