/*
 * Queues forms and sends them one at a time on the queue's own thread. addForm pairs each form
 * with a reply and wakes the thread, which takes the oldest, waits for the server and passes the
 * outcome on. The lock guards the queue and the verbose flag, which both threads use.
 */
#include "platform/http/ofxHttpUtils.h"

#include "core/Log.h"
#include "platform/http/HttpAddress.h"

#include <Poco/Net/HTMLForm.h>
#include <sstream>

namespace
{
constexpr int formTimeout = 90;    // seconds

std::string joinFields(const ofxHttpForm& form)
{
    std::string text;
    for (std::size_t i = 0; i < form.fieldNames.size(); ++i)
        text += (i > 0 ? "&" : "") + form.fieldNames[i] + "=" + form.fieldValues[i];
    return text;
}

std::string encodeFields(const ofxHttpForm& form)
{
    Poco::Net::HTMLForm fields;
    for (std::size_t i = 0; i < form.fieldNames.size(); ++i)
        fields.add(form.fieldNames[i], form.fieldValues[i]);

    std::ostringstream text;
    fields.write(text);
    return text.str();
}

bool perform(const ofxHttpForm& form, ofxHttpResponse& response)
{
    if (form.method == HttpPost)
        return performHttp("POST", form.action, {{"Content-Type", "application/x-www-form-urlencoded"}},
                           encodeFields(form), formTimeout, response);

    // The fields go in unencoded, so a "&" within a value splits it.
    const std::string query = form.fieldNames.empty() ? "" : "?" + joinFields(form);
    return performHttp("GET", form.action + query, {}, "", formTimeout, response);
}
}

void ofxHttpForm::addFormField(const std::string& fieldName, const std::string& value)
{
    fieldNames.push_back(fieldName);
    fieldValues.push_back(value);
}

HttpFormQueue::~HttpFormQueue()
{
    // The thread uses the lock and the forms, so it has to stop before they are destroyed.
    stopThread();
}

void HttpFormQueue::addForm(const ofxHttpForm& form)
{
    // Made here because it must be made on the main thread. It notices when the listener goes,
    // which the form's bare pointer cannot.
    const HttpReply reply(form.listener);
    // Without a thread nobody would take the form out, so it fails at once and is not queued.
    if (!startThread())
        return reply.fail({400, "no thread", "", "", form.action});
    {
        const std::lock_guard guard(lock);
        forms.emplace_back(form, reply);
    }
    wakeUp();
}

void HttpFormQueue::addUrl(const std::string& url, ofxHttpEventListener* listener)
{
    ofxHttpForm form;
    form.name = form.action = url;
    form.listener = listener;
    addForm(form);
}

void HttpFormQueue::setVerbose(bool on)
{
    const std::lock_guard guard(lock);
    verbose = on;
}

void HttpFormQueue::threadedFunction()
{
    while (isThreadRunning())
    {
        std::unique_lock guard(lock);
        if (forms.empty())
        {
            // Sleeping with the lock held would block addForm.
            guard.unlock();
            sleepFor(60'000);
            continue;
        }

        const auto [form, reply] = std::move(forms.front());
        forms.pop_front();
        // Sending may take up to 90 seconds, and the game must be able to add forms meanwhile.
        guard.unlock();
        send(form, reply);
    }
}

void HttpFormQueue::send(const ofxHttpForm& form, const HttpReply& reply)
{
    ofxHttpResponse response;
    const bool answered = perform(form, response);
    {
        const std::lock_guard guard(lock);
        if (verbose)
            ofLog(OF_NOTICE, "%s: %d %s", withoutQuery(response.url), response.status, response.reason);
    }

    if (answered)
        reply.succeed(response);
    else
        reply.fail({400, "time out ", "", "", response.url});
}
