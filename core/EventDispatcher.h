#pragma once

#include "core/Factory.h"
#include "core/Published.h"

#include <cstddef>
#include <map>
#include <string>
#include <type_traits>
#include <vector>

// A link that knows what it points at, so a listener that expects something else gets null, not garbage.
class EventPointer
{
public:
    EventPointer(std::nullptr_t = nullptr) {}
    EventPointer(const char*) = delete;            // a text travels as a std::string
    template <class T> EventPointer(T* object);    // whether T is const plays no part
    template <class T> T* as() const;              // null unless it is a T
    explicit operator bool() const { return object != nullptr; }

private:
    struct Kind
    {
        bool isClass;
        im::FactoryObject* (*toFactoryObject)(void* object);
        void (*throwPointer)(void* object);
    };
    template <class T> static const Kind& kindOf();
    template <class T> T* asKin() const;

    void* object = nullptr;
    const Kind* kind = nullptr;
};

// Lives for one dispatch; owns neither sender nor data.
class Event
{
public:
    Event(std::string name, EventPointer sender = nullptr, EventPointer data = nullptr);
    virtual ~Event() = default;
    std::string name;
    EventPointer sender, data;    // event.data.as<JsonDocument>()
};

class EventListener
{
public:
    EventListener() = default;
    EventListener(const EventListener&) {}                              // a copy starts without subscriptions
    EventListener& operator=(const EventListener&) { return *this; }    // and each keeps its own
    virtual ~EventListener();                                           // hears nothing from now on
    virtual bool onEvent(const Event& event) = 0;    // true: consumed, later listeners do not hear it

private:
    friend class EventDispatcher;
    int subscriptions = 0;
};

class EventDispatcher
{
public:
    static EventDispatcher& instance() { return *Published<EventDispatcher>::get(); }    // the application's

    void subscribe(const std::string& name, EventListener* listener);    // once for each name, at the end of its list
    void unsubscribe(const std::string& name, EventListener* listener);
    void unsubscribeAll(EventListener* listener);
    void forget(EventListener* listener);    // it doesn't even hear the rest of what is on its way
    bool dispatch(const Event& event);       // in the order of subscription, to those subscribed when it starts

private:
    // The listeners that an event on its way has still to reach. Events sent by listeners stack up.
    struct Delivery
    {
        std::vector<EventListener*> listeners;
        Delivery* outer;
    };

    std::map<std::string, std::vector<EventListener*>> listenersByName;
    Delivery* delivery = nullptr;
    Published<EventDispatcher> published{this};
};

bool sendEvent(const std::string& name, EventPointer sender = nullptr,
               EventPointer data = nullptr);    // whether consumed
bool sendTextEvent(const std::string& name, EventPointer sender, const std::string& text);
void sendStatistic(const std::string& name, const std::string& value = "");

template <class T> const EventPointer::Kind& EventPointer::kindOf()
{
    static_assert(sizeof(T) > 0, "include the header of what the event points at");

    static const Kind kind = {std::is_class_v<T>,
                              [](void* object) -> im::FactoryObject*
                              {
                                  if constexpr (std::is_polymorphic_v<T>)
                                      return dynamic_cast<im::FactoryObject*>(static_cast<T*>(object));
                                  else
                                      return nullptr;
                              },
                              [](void* object) { throw static_cast<T*>(object); }};
    return kind;
}

template <class T> EventPointer::EventPointer(T* target)
    : object(const_cast<std::remove_const_t<T>*>(target)), kind(&kindOf<std::remove_const_t<T>>())
{
}

template <class T> T* EventPointer::as() const
{
    using Target = std::remove_const_t<T>;

    if (!object)
        return nullptr;
    if (kind == &kindOf<Target>())
        return static_cast<Target*>(object);
    if constexpr (std::is_class_v<Target>)
        return kind->isClass ? asKin<Target>() : nullptr;
    else
        return nullptr;
}

template <class T> T* EventPointer::asKin() const
{
    if constexpr (std::is_polymorphic_v<T>)
    {
        if (im::FactoryObject* factoryObject = kind->toFactoryObject(object))
            return dynamic_cast<T*>(factoryObject);
    }

    // Only the compiler knows the bases of what was sent, and a catch clause is where it can be asked about them.
    try
    {
        kind->throwPointer(object);
    }
    catch (T* base)
    {
        return base;
    }
    catch (...)
    {
    }
    return nullptr;
}
