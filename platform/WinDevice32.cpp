/*
 * Connects the game to the system's browser and mail program, to two browser logins and to the
 * payment client. A web address has to pass parseHttpAddress before xdg-open gets it on a
 * background thread, while the game's window is minimised; failures come back over the main
 * thread. For a login, authorize first lets a BrowserLogin wait and then opens the network's page,
 * and the answer reaches the LoginClient through a weak link, as the client may be gone by then.
 * openLoginAddress has to run before authorizeTwitter, which waits on the login made there.
 */
#include "platform/WinDevice32.h"

#include "core/Config.h"
#include "core/JsonDocument.h"
#include "core/Log.h"
#include "core/MainThread.h"
#include "core/Services.h"
#include "core/Url.h"
#include "framework/AppGlutWindow.h"
#include "platform/Program.h"
#include "platform/http/HttpAddress.h"

namespace
{
void showGame()
{
    if (AppGlutWindow* const window = AppGlutWindow::instance())
        window->restore();
}

// Hears on the main thread that nothing has opened.
using Listener = std::function<void()>;

void openInSystem(const std::string& address, const Listener& failed)
{
    if (AppGlutWindow::instance())
        AppGlutWindow::instance()->minimize();
    const auto comeBack = [failed]
    {
        showGame();    // or the player would look at nothing
        failed();
    };
    const auto open = [address, comeBack]
    {
        // The address is one argument of a list and not part of a command line, so ";" or "$(x)"
        // in it stays text. With --wait, setsid ends with the status of xdg-open; without it a
        // browser that can't be opened would go unnoticed.
        Program browser({"setsid", "--wait", "xdg-open", address}, Program::Pipe::None);    // it outlives the game
        if (!browser.finish())
            runOnMainThread(comeBack);
    };
    if (!runInBackground(open))
        runOnMainThread(comeBack);
}

// Addresses come from servers too, and the system would start programs for some of them.
void openWebAddress(const std::string& url, const Listener& failed)
{
    // The escaped text goes on, not the url as it came: "a b" is opened as "a%20b".
    if (const auto address = parseHttpAddress(url))
        return openInSystem(address->text, failed);
    ofLog(OF_WARNING, "%s: no web address, so it is not opened", withoutQuery(url));
    runOnMainThread(failed);
}
}

WinDevice32::~WinDevice32() = default;

void WinDevice32::openURL(const std::string& url)
{
    openWebAddress(url, [] {});
}

void WinDevice32::sendMail(const std::string& address, const std::string& subject, const std::string& body)
{
    // Each part is encoded by itself, or the "&" in "Tom & Ann" would begin a new field.
    openInSystem("mailto:" + urlEncode(address) + "?subject=" + urlEncode(subject) + "&body=" + urlEncode(body), [] {});
}

std::string WinDevice32::openLoginAddress()
{
    twitterLogin = std::make_unique<BrowserLogin>();
    return twitterLogin->getAddress() + "?state=" + twitterLogin->getState();
}

void WinDevice32::authorizeFacebook(LoginClient* client)
{
    facebookLogin = std::make_unique<BrowserLogin>();
    const std::string account = getSettingOrService("social_net_facebook_account_id", "facebook_account_id");
    const std::string page =
        getService("facebook_login_address") + "?response_type=token&client_id=" + urlEncode(account) +
        "&redirect_uri=" + urlEncode(facebookLogin->getAddress()) + "&state=" + facebookLogin->getState();
    client->getLoginState().getOrCreateChild("url", JsonString).setString(page);
    authorize(facebookLogin, client, "access_token", {},
              [](const std::string& token) { config().setString("social_net_FaceBookToken", token); });
}

// The client has asked for the address before, and its page leads there.
void WinDevice32::authorizeTwitter(LoginClient* client)
{
    const JsonDocument& state = client->getLoginState();
    // The answer must carry the token from the config, so one that belongs to another login is not
    // taken. The reference to the state relies on the client being alive, which hear checks before
    // it calls keep.
    authorize(twitterLogin, client, "oauth_verifier", {{"oauth_token", config().getString("social_net_TwitterToken")}},
              [&state](const std::string& verifier)
              { state.root().getOrCreateChild("oauth_verifier", JsonString).setString(verifier); });
}

void WinDevice32::authorize(std::unique_ptr<BrowserLogin>& login, LoginClient* client, const std::string& wanted,
                            const BrowserLogin::Fields& expected, std::function<void(const std::string& value)> keep)
{
    const std::weak_ptr link = client->link;
    // No value means that nobody came back, an empty one that the login was refused, and any other
    // is what was wanted. The window returns for the last two, since only then has the player done
    // something in the browser. The value is kept before onAuthorized, so that the client finds it
    // there.
    const auto hear = [link, keep = std::move(keep)](const std::optional<std::string>& value)
    {
        LoginClient* const client = link.lock().get();
        if (!client)
            return;
        if (!value)
            return client->onLoginForgotten();
        showGame();
        if (value->empty())
            return client->onAuthorizationFailed();
        keep(*value);
        client->onAuthorized();
    };
    const auto fail = [link]
    {
        if (LoginClient* const client = link.lock().get())
            client->onLoginImpossible();
    };
    // Waiting begins before the page opens, or a quick browser could come back while nobody
    // listens.
    if (login->wait(wanted, expected, hear))
        openWebAddress(client->getLoginState().child("url").asString(), fail);
    else
        runOnMainThread(fail);
}

bool WinDevice32::isProductListEmpty()
{
    return !getPaymentClient() || getPaymentClient()->isCatalogueEmpty();
}

void WinDevice32::requestProducts(std::vector<StoreProduct>& products, std::function<void()> ready)
{
    if (PaymentClient* const client = getPaymentClient())
        client->retrieveItems(products, std::move(ready));
}

bool WinDevice32::buyProduct(const std::string& storeId, PurchaseCallback)
{
    return getPaymentClient() && getPaymentClient()->buyItem(storeId);
}

void WinDevice32::finishPurchase(const std::string& storeId, const std::string& receipt)
{
    // The null callback makes no difference, as addPendingPurchase leaves its callback unused.
    addPendingPurchase(storeId, receipt, nullptr);
}

void WinDevice32::addPendingPurchase(const std::string& storeId, const std::string& receipt, PurchaseCallback)
{
    if (PaymentClient* const client = getPaymentClient())
        client->addPending(storeId, receipt);
}
