#include "core/SaveQueue.h"

#include "core/FakeDevice.h"
#include "core/NoMoreThreads.h"

#include <gmock/gmock.h>
#include <latch>

using testing::ElementsAre;

namespace
{
// Remembers in which order the files came.
class SlowDisk : public FakeDevice
{
public:
    bool writeSaveFile(const std::string& path, const std::string& bytes) override
    {
        written.push_back(path + "=" + bytes);
        return FakeDevice::writeSaveFile(path, bytes);
    }
    std::vector<std::string> written;
};

SaveQueue::TextMaker text(const std::string& text)
{
    return [text] { return text; };
}
}

TEST(SaveQueue, writesInOrderAndSkipsWhatIsOutdated)
{
    SlowDisk disk;
    SaveQueue queue;
    std::latch isBusy(1), mayGoOn(1);
    queue.write("a",
                [&]
                {
                    isBusy.count_down();
                    mayGoOn.wait();
                    return std::string("1");
                });
    isBusy.wait();
    for (const char* path : {"b", "a", "b", "b"})
        queue.write(path, text("2"));
    queue.write("b", text("3"));
    mayGoOn.count_down();

    queue.finish();
    EXPECT_THAT(disk.written, ElementsAre("a=1", "b=2", "a=2", "b=3"));
}

TEST(SaveQueue, keepsWhatTheDiskRefuses)
{
    SlowDisk disk;
    SaveQueue queue;
    disk.files["a"] = "old";
    disk.writesFail = true;
    queue.write("a", text("new"));
    EXPECT_FALSE(queue.finish());

    std::string read;
    EXPECT_TRUE(queue.read("a", read));
    EXPECT_EQ(read, "new");
    EXPECT_EQ(disk.files["a"], "old");

    disk.writesFail = false;
    queue.write("b", text("room again"));
    EXPECT_TRUE(queue.finish());
    EXPECT_EQ(disk.files["a"], "new");
    EXPECT_FALSE(queue.read("c", read));
}

TEST(SaveQueue, writesAtOnceWhenThereAreNoMoreThreads)
{
    SlowDisk disk;
    SaveQueue queue;
    const NoMoreThreads busy;
    disk.writesFail = true;
    queue.write("a", text("1"));
    EXPECT_FALSE(queue.finish());
    disk.writesFail = false;
    queue.write("b", text("2"));
    EXPECT_THAT(disk.files, ElementsAre(std::pair("a", "1"), std::pair("b", "2")));
    EXPECT_TRUE(queue.finish());
}

TEST(SaveQueue, forgetsWhatWasMeantForAFolder)
{
    SlowDisk disk;
    SaveQueue queue;
    disk.writesFail = true;
    for (const char* path : {"Ann/a", "Anna/a", "Ann/b"})
        queue.write(path, text("1"));
    queue.finish();
    queue.forget("Ann");
    disk.writesFail = false;
    queue.finish();
    EXPECT_THAT(disk.files, ElementsAre(std::pair("Anna/a", "1")));
}

TEST(SaveQueue, replacesNothingThatStillWaitsForTheDisk)
{
    struct PickyDisk : FakeDevice
    {
        bool writeSaveFile(const std::string& path, const std::string& bytes) override
        {
            return !path.ends_with("b") && FakeDevice::writeSaveFile(path, bytes);
        }
    } disk;
    SaveQueue queue;
    queue.write("Ann/a", text("1"));
    EXPECT_TRUE(queue.replace("Ann", {{"a", "2"}}));
    queue.write("Ann/b", text("1"));
    EXPECT_FALSE(queue.replace("Ann", {{"a", "3"}}));
    EXPECT_THAT(disk.files, ElementsAre(std::pair("Ann/a", "2")));
}

TEST(SaveQueue, whatTheDiskRefusedCanGoElsewhere)
{
    SlowDisk disk;
    SaveQueue queue;
    disk.writesFail = true;
    for (const char* path : {"Ann/a", "Anna/a"})
        queue.write(path, text("1"));
    queue.finish();
    queue.moveFailed("Ann", "Bob");
    disk.writesFail = false;
    queue.finish();
    EXPECT_THAT(disk.files, ElementsAre(std::pair("Anna/a", "1"), std::pair("Bob/a", "1")));
}
