/*
 * Queues statistics requests and delivers them to the game server one by one. Adding an event
 * builds its query at once; update() sends the first in the queue when no reply is awaited and the
 * pause is over, so it has to be called regularly. The reply ends in finishRequest(), which
 * removes the request or leaves it for another try. A file keeps the queue between runs: it is
 * written in the background and on destruction, and read at the start or when the player changes.
 */
#include "online/server/StatisticsManager.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Url.h"
#include "core/Xml.h"
#include "game/OpenedElementsManager.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "online/server/Networking.h"
#include "ui/text/Localization.h"

namespace
{
constexpr double pauseMs = 300;
constexpr double pauseAfterFailureMs = 15'000;

// A game that began as another type tells both.
std::string describeGameType()
{
    const Device& device = *Device::instance();
    const std::string type = device.getGameTypeName(), first = gameTypeToString(device.getInitialGameType());
    // A game begun as "a" that is now "b" gives "a_b".
    return first == type ? type : first + "_" + type;
}

std::string buildQuery(const std::string& name, const std::string& value)
{
    const Config& settings = config();
    const auto number = [&](const char* key) { return std::to_string(settings.getInt(key)); };

    // Time, mana and session are those of the event and stay so however late it is delivered. The
    // signature is left to sendSigned().
    std::string query = "?cmd=stat&" + describeGame(describeGameType());
    if (Localization* const texts = Localization::instance())
        query += "&lang=" + texts->resolveLanguage(texts->getCurrentLanguage());
    query += "&timestamp=" + std::to_string(static_cast<uint32_t>(currentTime()));
    query += "&timezone=" + Device::instance()->getTimeZone();
    query += "&mana=" + number("initgame_params_mana") + "&mana_buy=" + number("initgame_params_mana_buy");
    const OpenedElementsManager* const opened = getOpenedElements();
    query += "&elements=" + std::to_string(opened ? opened->getDiscoveredCount() : 0);
    query += "&episode=" + urlEncode(gameFlow() ? gameFlow()->getCurrentGameName() : "");
    query += "&session=" + number("social_net_session_number");

    std::string extra;
    Device::instance()->getExtraStatParams(extra);
    if (!extra.empty())
        query += "&" + extra;
    return query + "&event=" + name + "&amount=" + urlEncode(value);
}

void saveTexts(TiXmlElement* list, const std::string& tag, const std::vector<std::string>& texts)
{
    for (const std::string& text : texts)
        addXmlText(addXmlElement(list, tag), text);
}

std::vector<std::string> loadTexts(const TiXmlElement* list, const std::string& tag)
{
    std::vector<std::string> texts;
    for (auto* entry : getXmlChildren(list, tag))
        texts.push_back(getXmlText(entry));
    return texts;
}
}

StatisticsManager::StatisticsManager()
{
    load();
    addToReloadList(this);
    countSession();
}

void StatisticsManager::countSession()
{
    config().setInt("social_net_session_number", config().getInt("social_net_session_number") + 1);
}

StatisticsManager::~StatisticsManager()
{
    save();
}

void StatisticsManager::addEvent(const std::string& name, const std::string& value)
{
    addRequest(name, value, {});
}

void StatisticsManager::addRequest(const std::string& name, const std::string& value, ofxHttpForm form)
{
    form.action = buildQuery(name, value);
    if (form.method == 0)
        form.method = HttpGet;
    form.listener = this;

    if (requests.size() >= mostRequests)
    {
        // The oldest may be the one on its way. Its reply will still come, and clearing the flag
        // keeps finishRequest() from removing the next one, which hasn't been sent.
        requests.pop_front();
        isFirstSent = false;
    }
    requests.push_back(std::move(form));
    // In the background a new request is stored at once, as the process may be ended there without
    // running the destructor.
    if (isInBackground)
        save();
}

void StatisticsManager::update(double elapsedMs)
{
    msToWait -= elapsedMs;
    if (isSending || msToWait > 0 || requests.empty())
        return;
    isSending = isFirstSent = true;
    // The queue keeps its own unsigned form, so a failed request is signed afresh at the next try.
    sendSigned(requests.front());
}

void StatisticsManager::onSuccess(const ofxHttpResponse& response)
{
    finishRequest(response.status == 200);
}

void StatisticsManager::onFailure(const ofxHttpResponse&)
{
    finishRequest(false);
}

void StatisticsManager::finishRequest(bool isDelivered)
{
    const bool isDone = isDelivered && isFirstSent;
    if (isDone)
        requests.pop_front();
    msToWait = isDelivered ? pauseMs : pauseAfterFailureMs;
    isSending = isFirstSent = false;
    // The file may still list the request that has just been delivered, so it is written again, or
    // a start after a crash would send it twice. A failure in the foreground leaves the queue as
    // it was and needs no saving.
    if (isInBackground || (isDone && isStored))
        save();
}

void StatisticsManager::onPause()
{
    // Set before addEvent(), so that the closing event is saved along with the rest of the queue.
    isInBackground = true;
    const CommodityManager* const goods = getCommodities();
    addEvent("STAT_APPLICATION_CLOSE", urlEncode(goods ? goods->amountsToJson() : "{}"));
}

void StatisticsManager::onResume()
{
    isInBackground = false;
    countSession();
}

void StatisticsManager::save()
{
    TiXmlElement root("Queue");
    for (const ofxHttpForm& request : requests)
    {
        TiXmlElement* const entry = addXmlElement(&root, "Form");
        entry->SetAttribute("name", request.name);
        entry->SetAttribute("method", request.method);
        saveTexts(addXmlElement(entry, "IDs"), "ID", request.fieldNames);
        saveTexts(addXmlElement(entry, "Values"), "Val", request.fieldValues);
        addXmlText(addXmlElement(entry, "Action"), request.action);
    }
    saveXml(path, root);
    isStored = !requests.empty();
}

void StatisticsManager::load()
{
    path = getSavePath("statistics.xml");

    TiXmlDocument document;
    if (!loadSavedXml(document, path, "Queue"))
        return;
    const TiXmlElement* const root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Form"))
    {
        ofxHttpForm request;
        request.name = getXmlAttribute(entry, "name");
        request.method = getXmlAttributeInt(entry, "method");
        request.fieldNames = loadTexts(entry->FirstChildElement("IDs"), "ID");
        request.fieldValues = loadTexts(entry->FirstChildElement("Values"), "Val");
        // Names and values belong together by position: three names with two values get an empty
        // third value, and surplus values are dropped.
        request.fieldValues.resize(request.fieldNames.size());
        request.action = getXmlText(entry->FirstChildElement("Action"));
        // The listener isn't in the file. Without it no reply would reach finishRequest(), and
        // isSending would stay true and hold up the queue.
        request.listener = this;
        requests.push_back(std::move(request));
    }
    isStored = !requests.empty();
}

// Another player. What waits is this machine's, and goes on from their folder.
void StatisticsManager::reload()
{
    // The old path has to be used before load() replaces it. What load() reads goes behind the
    // requests already waiting, so one that is being sent remains first.
    SaveQueue::instance().deleteFile(path);
    load();
}
