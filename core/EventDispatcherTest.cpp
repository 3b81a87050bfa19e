/*
 * Tests the order of delivery, changes to the lists during it, what EventPointer gives for related
 * and unrelated types, and events that carry JSON. Tests that send events make their own
 * EventDispatcher first, because sendEvent() and Listener find it through Published. Being
 * declared first, it also outlives the listeners of its test.
 */
#include "core/EventDispatcher.h"
#include "core/JEvent.h"

#include <gmock/gmock.h>

#include <functional>
#include <memory>

using testing::ElementsAre;

namespace
{
// Notes its name in heard, then lets reaction decide whether the event is consumed. It subscribes
// when built, so listeners hear in the order of their construction.
struct Listener : EventListener
{
    Listener(
        std::vector<std::string>& heard, std::string name, std::function<bool()> reaction = [] { return false; })
        : heard(heard), name(std::move(name)), reaction(std::move(reaction))
    {
        EventDispatcher::instance().subscribe("boil", this);
    }
    bool onEvent(const Event&) override
    {
        heard.push_back(name);
        return reaction();
    }

    std::vector<std::string>& heard;
    std::string name;
    std::function<bool()> reaction;
};
}

TEST(EventDispatcher, listenersHearInOrderOfSubscriptionUntilOneConsumes)
{
    EventDispatcher events;
    std::vector<std::string> heard;
    Listener first(heard, "first"), second(heard, "second", [] { return true; }), third(heard, "third");
    events.subscribe("boil", &first);    // once is enough

    EXPECT_TRUE(sendEvent("boil"));
    EXPECT_THAT(heard, ElementsAre("first", "second"));
    EXPECT_FALSE(sendEvent("freeze"));
}

TEST(EventDispatcher, listsMayChangeWhileAnEventIsDelivered)
{
    EventDispatcher events;
    std::vector<std::string> heard;
    std::unique_ptr<Listener> deleted, late;
    Listener* left = nullptr;

    // The copy being delivered holds first, deleted and leaving. The destructor strikes deleted
    // from it, leaving is only unsubscribed and hears this one event more, and late comes too late
    // for it.
    Listener first(heard, "first",
                   [&]
                   {
                       events.unsubscribeAll(left);
                       deleted.reset();
                       late = std::make_unique<Listener>(heard, "late");
                       return false;
                   });
    deleted = std::make_unique<Listener>(heard, "deleted");
    Listener leaving(heard, "leaving");
    left = &leaving;

    sendEvent("boil");
    EXPECT_THAT(heard, ElementsAre("first", "leaving"));

    heard.clear();
    // Otherwise the second event would replace late once more.
    first.reaction = [] { return false; };
    sendEvent("boil");
    EXPECT_THAT(heard, ElementsAre("first", "late"));
}

TEST(EventDispatcher, aListenerMayDieInAnEventSentByAnother)
{
    EventDispatcher events;
    std::vector<std::string> heard;
    auto doomed = std::make_unique<Listener>(heard, "doomed", [] { return false; });

    Listener nested(heard, "nested",
                    [&]
                    {
                        // Ends the nesting: heard has 2 names at the first call, so "boil" is sent
                        // again, and 4 at the second.
                        if (heard.size() < 3)
                            sendEvent("boil");
                        doomed.reset();
                        return false;
                    });
    Listener last(heard, "last");

    sendEvent("boil");
    // The inner event runs to its end, with the first "last", before the outer one goes on to the
    // second.
    EXPECT_THAT(heard, ElementsAre("doomed", "nested", "doomed", "nested", "last", "last"));
}

namespace
{
struct Named
{
    std::string name = "named";
};
struct Heated
{
    virtual ~Heated() = default;
    int degrees = 80;
};
// With several bases, a base may lie at another address than the whole object, so as() has to
// adjust the pointer.
struct Furnace : im::FactoryObject, Named, Heated
{
};
struct Kiln : Furnace
{
};
// Has no virtual methods, so dynamic_cast can't help and its base is found by throwing and
// catching the pointer.
struct Record : Named
{
};
// A catch clause doesn't match a private base, hence the null expected below.
struct Closed : private Named
{
};
}

TEST(EventPointer, givesWhatTheObjectIsAndNullForAnythingElse)
{
    Kiln kiln;
    Furnace furnace;
    const Record record;
    Closed closed;
    int number = 7;

    const EventPointer furnaceInTruthAKiln = static_cast<Furnace*>(&kiln);
    EXPECT_EQ(furnaceInTruthAKiln.as<Furnace>(), &kiln);
    // More than the sent type tells: dynamic_cast finds the Kiln by way of FactoryObject.
    EXPECT_EQ(furnaceInTruthAKiln.as<Kiln>(), &kiln);
    EXPECT_EQ(furnaceInTruthAKiln.as<Named>(), &kiln);
    EXPECT_EQ(furnaceInTruthAKiln.as<Heated>(), &kiln);
    // Heated knows nothing of FactoryObject, but being polymorphic it can be cast across to it
    // within the Kiln.
    EXPECT_EQ(EventPointer(static_cast<Heated*>(&kiln)).as<Kiln>(), &kiln);
    EXPECT_EQ(EventPointer(&furnace).as<Kiln>(), nullptr);
    EXPECT_EQ(EventPointer(&furnace).as<JsonDocument>(), nullptr);

    EXPECT_EQ(EventPointer(&record).as<Record>(), &record);
    EXPECT_EQ(EventPointer(&record).as<const Named>(), &record);
    EXPECT_EQ(EventPointer(&record).as<std::string>(), nullptr);
    EXPECT_EQ(EventPointer(&closed).as<Named>(), nullptr);

    EXPECT_EQ(EventPointer(&number).as<int>(), &number);
    // No conversion between plain types: they must be the same.
    EXPECT_EQ(EventPointer(&number).as<bool>(), nullptr);
    EXPECT_EQ(EventPointer(&number).as<Record>(), nullptr);
    EXPECT_EQ(EventPointer().as<int>(), nullptr);
}

TEST(JEvent, carriesItsOwnDocument)
{
    EventDispatcher events;
    struct Reader : EventListener
    {
        bool onEvent(const Event& event) override
        {
            const JsonDocument* document = event.data.as<JsonDocument>();
            text = document ? document->child("step").asString() : "none";
            return true;
        }
        std::string text;
    } reader;
    events.subscribe("tutorial", &reader);

    sendJsonEvent("tutorial", nullptr, R"({"step":"drag"})");
    EXPECT_EQ(reader.text, "drag");
    sendJsonEvent("tutorial", nullptr, "");
    // Even an empty text arrives as a document, only without a step; "none" would mean that there
    // was no document.
    EXPECT_EQ(reader.text, "");
    // The data is a std::string this time, so as<JsonDocument>() gives null.
    sendTextEvent("tutorial", nullptr, "drag");
    EXPECT_EQ(reader.text, "none");
}
