/*
 * Keeps the receipts that the server has yet to approve, sends them along with each poll and
 * passes its answers to the store callbacks. addPending() puts a receipt into unconfirmed,
 * updateAddress() writes them all into the query, and onSuccess() reports paid items and lets
 * confirm() drop the approved ones. unconfirmed belongs to the main thread; the polling thread
 * sees only address and fastUntil, under the lock. So a change to unconfirmed needs
 * updateAddress() to reach the server and save() to outlast the program.
 */
#include "shop/payment/XReceiveMng.h"

#include "core/Clock.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "core/SaveQueue.h"
#include "core/Services.h"
#include "core/Url.h"
#include "platform/http/XsolloRequest.h"
#include "shop/purchases/FormerReceipts.h"

#include <algorithm>

namespace
{
constexpr int fastPause = 2'000, slowPause = 60'000;
constexpr int confirmationTime = 10;    // seconds

std::map<std::string, std::string> readMembers(JsonNodeRef object)
{
    std::map<std::string, std::string> members;
    for (const JsonNodeRef member : object.children())
        members[member.name()] = member.asString();
    return members;
}

// The object has to lie inside the document, as the text returned is that of the whole document:
// {"r1":"mana200"} when it is the root, the same one level deeper when it is a child.
std::string writeMembers(JsonDocument& document, JsonNodeRef object, const std::map<std::string, std::string>& members)
{
    for (const auto& [name, value] : members)
        object.getOrCreateChild(name, JsonString).setString(value);
    return document.toString();
}
}

XReceiveMng::XReceiveMng(const std::string& path) : path(path)
{
    // The own file comes first: save() writes the whole map over it, so receipts not loaded by
    // then would be lost when the players' files are taken over.
    load(path);
    takeOverFromPlayers(
        path, [this](const std::string& file) { load(file); }, [this] { save(); });
    updateAddress();
    if (!unconfirmed.empty())
        extendFastPoll(confirmationTime);
    begin();
}

XReceiveMng::~XReceiveMng()
{
    stopThread();
}

void XReceiveMng::addPending(const std::string& productId, const std::string& receipt)
{
    // try_emplace() leaves a known receipt as it is, so adding it twice neither saves nor hurries
    // the poll again.
    if (productId.empty() || receipt.empty() || !unconfirmed.try_emplace(receipt, productId).second)
        return;
    updateAddress();
    extendFastPoll(confirmationTime);
    save();
}

void XReceiveMng::extendFastPoll(int seconds)
{
    bool wasSlow = false;
    {
        const std::lock_guard guard(lock);
        const int64_t now = ofGetSystemTime();
        wasSlow = fastUntil < now;
        // Never shortens the time: 1,800 seconds granted for a payment outlast the 10 that a
        // receipt asks for.
        fastUntil = std::max(fastUntil, now + seconds * 1000);
    }
    // In its slow pause the thread might sleep on for up to 60 seconds; in a fast one it looks
    // again within 2 anyway. The lock is released by now, as the woken thread takes it too.
    if (wasSlow)
        wakeUp();
}

// On the thread

std::string XReceiveMng::getAddress() const
{
    const std::lock_guard guard(lock);
    return address;
}

int XReceiveMng::getPause() const
{
    const std::lock_guard guard(lock);
    return ofGetSystemTime() <= fastUntil ? fastPause : slowPause;
}

// On the main thread

void XReceiveMng::updateAddress()
{
    std::map<std::string, std::string> fields = paymentPollFields();
    fields["version"] = Device::instance()->getVersion();
    if (!unconfirmed.empty())
    {
        JsonDocument list;
        fields["list"] = urlEncode(writeMembers(list, list.root(), unconfirmed));
    }
    const std::lock_guard guard(lock);
    address = appendQueryFields(getService("game_server_address") + "?cmd=ask_xsolla_items", fields);
}

void XReceiveMng::onSuccess(const ofxHttpResponse& response)
{
    if (response.status != 200)
        return;
    const JsonDocument reply(response.body);
    for (const auto& [receipt, sku] : readMembers(reply.child("list")))
    {
        if (const auto& tell = Device::instance()->purchaseResultCallback)
            tell(sku, receipt, true, "");
    }
    // Without a callback the approved receipts stay in unconfirmed and are sent again, since
    // confirm() would drop them with nobody told.
    if (Device::instance()->purchaseFinishedCallback)
        confirm(readMembers(reply.child("approved")));
}

void XReceiveMng::confirm(const std::map<std::string, std::string>& receipts)
{
    for (const auto& [receipt, sku] : receipts)
    {
        // Taken out before the callback runs, so a receipt that is unknown or approved a second
        // time calls nobody.
        const auto purchase = unconfirmed.extract(receipt);
        if (!purchase.empty())
            Device::instance()->purchaseFinishedCallback(purchase.mapped(), receipt, true, "");
    }
    if (receipts.empty())
        return;
    updateAddress();
    if (!unconfirmed.empty())
        extendFastPoll(confirmationTime);
    save();
}

void XReceiveMng::load(const std::string& file)
{
    std::string text;
    SaveQueue::instance().read(file, text);
    // merge() keeps the entry that is already there when two files hold the same receipt.
    unconfirmed.merge(readMembers(JsonDocument(text).child("not_approved")));
}

void XReceiveMng::save()
{
    JsonDocument document;
    const std::string text = writeMembers(document, document.getOrCreateChild("not_approved", JsonObject), unconfirmed);
    // The lambda has its own copy of the text, so the queue may ask for it after this method has
    // returned.
    SaveQueue::instance().write(path, [text] { return text; });
}
