/*
 * Fetches the catalogue and opens payment pages, with one request at a time on a thread of its
 * own. retrieveItems() and buyItem() queue a request and wake the thread, which runs its
 * execute(); the reply comes back on the main thread and ends in setCatalogue() or endOrder(). The
 * catalogue and orders are touched only there, so the lock guards nothing but the queue. After a
 * page is opened, receipts polls faster to learn of the payment.
 */
#include "shop/payment/Xsollo.h"

#include "core/Clock.h"
#include "core/JsonDocument.h"
#include "core/MainThread.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "platform/http/XsolloRequest.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr int pauseBetweenRequests = 1'500, longPause = 60'000;    // milliseconds
constexpr int paymentTime = 1'800;                                 // seconds that a player may take to pay

std::string paymentUserId()
{
    const Device& device = *Device::instance();
    return device.getUDID() + "." + device.getGameID() + "." + device.getGameTypeName();
}

HttpHeaders authorization()
{
    return {{"Authorization", "Basic " + getService("payment_credential")}};
}

XsolloItem readItem(JsonNodeRef entry)
{
    // The price is looked up under the item's own default currency: with "USD" and {"USD":"4.9"}
    // it becomes "4.90". A missing one stays "" instead of turning into "0.00", and InAppManager
    // passes over products without a price.
    const std::string price = entry.child("prices").child(entry.child("default_currency").asString()).asString();
    return {entry.child("id").asString(), entry.child("sku").asString(),
            price.empty() ? "" : ofToStringPrecision(ofToFloat(price), 2), entry.child("disposable").asBool()};
}

void reportFailure(const std::string& productId)
{
    const auto& tell = Device::instance()->purchaseResultCallback;
    // A failed order has no receipt, so one is made from the time and the product, such as
    // "1700000000.mana200". InAppManager doesn't record it, as it keeps receipts of successes
    // only.
    if (!productId.empty() && tell)
        tell(productId, std::to_string(systemSeconds()) + "." + productId, false, "Unknown");
}

// Learns what is sold, and at what price.
class XRetrievePLItems : public XsolloRequest
{
public:
    // products is held by reference until the reply is there, so the caller's vector has to live
    // that long.
    XRetrievePLItems(Xsollo& client, std::vector<StoreProduct>& products, std::function<void()> ready)
        : client(client), products(products), ready(std::move(ready))
    {
    }

    void execute() override
    {
        perform(listener, "GET",
                getService("payment_address") + "projects/" + getService("payment_project") + "/virtual_items/items",
                authorization());
    }

    void onSuccess(const ofxHttpResponse& response) override
    {
        if (response.status == 200)
        {
            // The body is a bare list; wrapped as {"items":[...]} it can be read as a named child.
            const JsonDocument reply("{\"items\":" + response.body + "}");
            std::vector<XsolloItem> items;
            for (const JsonNodeRef entry : reply.child("items").children())
            {
                const JsonNodeRef enabled = entry.child("enabled");
                // Only an explicit false takes an item out. Where the flag is missing or isn't a
                // boolean, the item counts as sold.
                if (enabled.type() != JsonBool || enabled.asBool())
                    items.push_back(readItem(entry));
            }
            // The catalogue has to be in place first, as fillPrices() looks the prices up in it.
            client.setCatalogue(std::move(items));
            client.fillPrices(products);
        }
        // Called after a bad status too, and from onFailure(), so the caller is never left
        // waiting. It recognises a failure by the catalogue, which is still empty.
        ready();
    }
    void onFailure(const ofxHttpResponse&) override { ready(); }

private:
    Xsollo& client;
    std::vector<StoreProduct>& products;
    const std::function<void()> ready;
};

// Opens the page on which the player pays for one item.
class XBuyItem : public XsolloRequest
{
public:
    // The order is written here, on the thread that calls buyItem(), and not in execute(), which
    // runs on the request thread. makeOrder() reads productId, so that member has to stay declared
    // before order.
    XBuyItem(Xsollo& client, const std::string& productId) : client(client), productId(productId), order(makeOrder()) {}

    void execute() override
    {
        HttpHeaders headers = authorization();
        headers["Accept"] = headers["Content-Type"] = "application/json";
        perform(listener, "POST",
                getService("payment_address") + "merchants/" + getService("payment_merchant") + "/token", headers,
                order);
    }

    void onSuccess(const ofxHttpResponse& response) override
    {
        // A status other than 200 and a reply without a token both end as "", which endOrder()
        // treats as a failure.
        client.endOrder(productId, response.status == 200 ? JsonDocument(response.body).child("token").asString() : "");
    }
    void onFailure(const ofxHttpResponse&) override { client.endOrder(productId, ""); }

private:
    std::string makeOrder() const
    {
        JsonDocument document;
        const JsonNodeRef id = document.getOrCreateChild("user", JsonObject).getOrCreateChild("id", JsonObject);
        id.getOrCreateChild("value", JsonString).setString(paymentUserId());
        id.getOrCreateChild("hidden", JsonBool).setBool(true);

        const JsonNodeRef settings = document.getOrCreateChild("settings", JsonObject);
        settings.getOrCreateChild("project_id", JsonInt).setInt(stringToInt(getService("payment_project")));
        settings.getOrCreateChild("language", JsonString).setString("en");
        settings.getOrCreateChild("currency", JsonString).setString("USD");

        // The innermost object is an element of the items array: one entry with the sku and an
        // amount of 1.
        const JsonNodeRef item = document.getOrCreateChild("purchase", JsonObject)
                                     .getOrCreateChild("virtual_items", JsonObject)
                                     .getOrCreateChild("items", JsonArray)
                                     .getOrCreateChild("", JsonObject);
        item.getOrCreateChild("sku", JsonString).setString(productId);
        item.getOrCreateChild("amount", JsonFloat).setFloat(1);
        return document.toString();
    }

    Xsollo& client;
    const std::string productId;
    const std::string order;
};
}

Xsollo::Xsollo(const std::string& receiptsPath) : receipts(receiptsPath)
{
    begin();
}

Xsollo::~Xsollo()
{
    // Here the queue, the lock and threadedFunction() still exist; in the base class's destructor
    // they would be gone already.
    stopThread();
}

// The catalogue

void Xsollo::retrieveItems(std::vector<StoreProduct>& products, std::function<void()> ready)
{
    // With an empty catalogue ready() runs later, after the reply; otherwise it runs before this
    // method returns. Callers have to cope with both.
    if (catalogue.empty())
        return enqueue(std::make_shared<XRetrievePLItems>(*this, products, std::move(ready)));
    fillPrices(products);
    ready();
}

void Xsollo::fillPrices(std::vector<StoreProduct>& products) const
{
    for (StoreProduct& product : products)
    {
        if (const XsolloItem* const item = findItem(product.storeId))
            product.price = item->price;
    }
}

const XsolloItem* Xsollo::findItem(const std::string& sku) const
{
    const auto item = std::ranges::find(catalogue, sku, &XsolloItem::sku);
    // An empty sku finds nothing, even if an entry lacks its own. The pointer leads into the
    // catalogue and is good only until the next setCatalogue().
    return sku.empty() || item == catalogue.end() ? nullptr : &*item;
}

// Purchases

bool Xsollo::buyItem(const std::string& productId)
{
    if (!findItem(productId))
    {
        // The failure goes through purchaseResultCallback before false is returned, so the caller
        // may have heard of it already.
        reportFailure(productId);
        return false;
    }
    if (orders.insert(productId).second)    // else somebody is impatient, and would have several pages to pay on
        enqueue(std::make_shared<XBuyItem>(*this, productId));
    return true;
}

void Xsollo::endOrder(const std::string& productId, const std::string& token)
{
    // Erased whatever the outcome, or the product could never be ordered again in this session.
    orders.erase(productId);
    if (token.empty())
        return reportFailure(productId);
    Device::instance()->openURL(getService("payment_page_address") + "?access_token=" + token);
    receipts.extendFastPoll(paymentTime);
}

void Xsollo::addPending(const std::string& productId, const std::string& receipt)
{
    receipts.addPending(productId, receipt);
}

// Requests go out one after the other.

void Xsollo::enqueue(std::shared_ptr<XsolloRequest> request)
{
    {
        const std::lock_guard guard(lock);
        requests.push_back(std::move(request));
    }
    // Cuts short the sleep of an idle thread, which would otherwise leave the request lying for up
    // to 60 seconds.
    wakeUp();
}

std::shared_ptr<XsolloRequest> Xsollo::takeRequest()
{
    const std::lock_guard guard(lock);
    if (requests.empty())
        return nullptr;
    std::shared_ptr<XsolloRequest> request = std::move(requests.front());
    requests.pop_front();
    return request;
}

void Xsollo::threadedFunction()
{
    while (isThreadRunning())
    {
        std::shared_ptr<XsolloRequest> request = takeRequest();
        if (!request)
        {
            sleepFor(longPause);
            continue;
        }
        request->execute();
        // The lambda does nothing but hold the last reference, so the request is destroyed on the
        // main thread, where its callbacks use it.
        runOnMainThread([request = std::move(request)] {});    // it ends there, once it has heard the reply

        const int64_t end = ofGetSystemTime() + pauseBetweenRequests;
        // enqueue() may wake the thread during the pause, so it sleeps again for what is left:
        // woken after 400 ms, it waits another 1,100. Stopping the thread ends the loop.
        while (isThreadRunning() && ofGetSystemTime() < end)
            sleepFor(static_cast<int>(end - ofGetSystemTime()));
    }
}
