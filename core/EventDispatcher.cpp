/*
 * Delivers named events to their listeners, on the main thread. Each listener counts the lists it
 * stands in, and subscribing and unsubscribing keep that count in step. dispatch() walks a copy of
 * the list, so listeners may change the lists meanwhile. Copies of nested dispatches are linked
 * through delivery, and forget() follows that chain to strike out a listener that dies.
 */
#include "core/EventDispatcher.h"

#include "core/MainThread.h"

#include <algorithm>
#include <cassert>

Event::Event(std::string name, EventPointer sender, EventPointer data)
    : name(std::move(name)), sender(sender), data(data)
{
}

EventListener::~EventListener()
{
    if (EventDispatcher* const events = Published<EventDispatcher>::get())    // else there is nothing more to hear
        events->forget(this);
}

void EventDispatcher::subscribe(const std::string& name, EventListener* listener)
{
    assert(isMainThread());
    if (name.empty() || !listener)
        return;

    auto& listeners = listenersByName[name];
    if (std::find(listeners.begin(), listeners.end(), listener) != listeners.end())
        return;

    listeners.push_back(listener);
    ++listener->subscriptions;
}

void EventDispatcher::unsubscribe(const std::string& name, EventListener* listener)
{
    assert(isMainThread());
    const auto entry = listenersByName.find(name);
    if (entry != listenersByName.end() && std::erase(entry->second, listener) > 0)
        --listener->subscriptions;
}

void EventDispatcher::unsubscribeAll(EventListener* listener)
{
    assert(isMainThread());
    if (!listener)
        return;

    // The count ends the search early: with one subscription, the lists after the one that held it
    // aren't looked at.
    for (auto entry = listenersByName.begin(); listener->subscriptions > 0 && entry != listenersByName.end(); ++entry)
        listener->subscriptions -= static_cast<int>(std::erase(entry->second, listener));
}

bool EventDispatcher::dispatch(const Event& event)
{
    assert(isMainThread());
    const auto entry = listenersByName.find(event.name);
    // A list stays in the map when its last listener leaves, so an empty one counts as none.
    if (entry == listenersByName.end() || entry->second.empty())
        return false;

    Delivery current = {entry->second, delivery};
    delivery = &current;

    bool consumed = false;
    for (std::size_t i = 0; i < current.listeners.size() && !consumed; ++i)
    {
        if (current.listeners[i])
            consumed = current.listeners[i]->onEvent(event);
    }

    // current ends with this call, so the chain must let go of it first.
    delivery = current.outer;
    return consumed;
}

void EventDispatcher::forget(EventListener* listener)
{
    if (listener->subscriptions > 0)
        unsubscribeAll(listener);
    // Done even without subscriptions, since one who unsubscribed during the event still stands in
    // the copy. Null takes its place instead of erasing it, so that the running loops keep their
    // positions.
    for (Delivery* running = delivery; running; running = running->outer)
        std::replace(running->listeners.begin(), running->listeners.end(), listener,
                     static_cast<EventListener*>(nullptr));
}

bool sendEvent(const std::string& name, EventPointer sender, EventPointer data)
{
    EventDispatcher* const events = Published<EventDispatcher>::get();
    return events && events->dispatch(Event(name, sender, data));    // what comes after the game's end, nobody hears
}

bool sendTextEvent(const std::string& name, EventPointer sender, const std::string& text)
{
    // The pointer holds long enough, as dispatch is over when sendEvent() returns.
    return sendEvent(name, sender, &text);
}

void sendStatistic(const std::string& name, const std::string& value)
{
    // The statistic's name travels as the sender, its value as the data.
    sendEvent("event_common_send_stat_cstring", &name, &value);
}
