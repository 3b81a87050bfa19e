/*
 * Declares the device that opens addresses and mails, runs the two browser logins and passes
 * purchases on, together with the interface of the payment service behind it. The device holds no
 * pointer to that service but asks getPaymentClient at each use, so its methods have to cope with
 * null. Both logins share the private authorize and differ in the value they want, the fields they
 * expect and the place where the value is kept.
 */
#pragma once

#include "core/Published.h"
#include "platform/BrowserLogin.h"
#include "platform/SteamDevice.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

// The payment service as the device sees it.
class PaymentClient
{
public:
    virtual ~PaymentClient() = default;
    virtual void retrieveItems(std::vector<StoreProduct>& products, std::function<void()> ready) = 0;
    virtual bool isCatalogueEmpty() = 0;
    virtual bool buyItem(const std::string& productId) = 0;
    virtual void addPending(const std::string& productId, const std::string& receipt) = 0;

private:
    // Hands the object to Published as it is constructed, which is where getPaymentClient looks
    // for it; an implementation needs no registration of its own.
    Published<PaymentClient> published{this};
};

inline PaymentClient* getPaymentClient()
{
    return Published<PaymentClient>::get();    // null where nothing is sold for money
}

// Browser, mail, logins, purchases.
class WinDevice32 : public SteamDevice
{
public:
    using SteamDevice::SteamDevice;
    ~WinDevice32() override;

    void openURL(const std::string& url) override;
    void sendMail(const std::string& address, const std::string& subject, const std::string& body) override;

    std::string openLoginAddress() override;
    void authorizeFacebook(LoginClient* client) override;
    void authorizeTwitter(LoginClient* client) override;

    bool isProductListEmpty() override;
    void requestProducts(std::vector<StoreProduct>& products, std::function<void()> ready) override;
    bool buyProduct(const std::string& storeId, PurchaseCallback result) override;
    void finishPurchase(const std::string& storeId, const std::string& receipt) override;
    void addPendingPurchase(const std::string& storeId, const std::string& receipt, PurchaseCallback result) override;

private:
    // Opens the "url" of the client's login state.
    void authorize(std::unique_ptr<BrowserLogin>& login, LoginClient* client, const std::string& wanted,
                   const BrowserLogin::Fields& expected, std::function<void(const std::string& value)> keep);

    std::unique_ptr<BrowserLogin> facebookLogin, twitterLogin;    // the latest ones; another ends it
};
