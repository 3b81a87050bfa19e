/*
 * Checks the queue against a fake disk whose `files` show what was written and whose refusals can
 * be switched on and off. Each test uses the queue that the device holds in `saves`. Where a
 * thread does the writing, finish is called before the files are compared. After refusals the disk
 * is made willing again, and a later write or finish has to bring out the texts kept in memory.
 */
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
        // Noted before the base class answers, so a refused attempt would be listed too.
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
    SaveQueue& queue = *disk.saves;
    std::latch isBusy(1), mayGoOn(1);
    queue.write("a",
                [&]
                {
                    isBusy.count_down();
                    mayGoOn.wait();
                    return std::string("1");
                });
    // The writer now sits inside the first maker, so the writes below pile up in the queue
    // whatever the timing.
    isBusy.wait();
    // The first b, a and b alternate and stay three tasks. The last b here and then b=3 each
    // replace the task at the end, which leaves b=2, a=2, b=3.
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
    SaveQueue& queue = *disk.saves;
    disk.files["a"] = "old";
    disk.writesFail = true;
    queue.write("a", text("new"));
    EXPECT_FALSE(queue.finish());

    std::string read;
    // The text comes from the record, as the disk still has the old one.
    EXPECT_TRUE(queue.read("a", read));
    EXPECT_EQ(read, "new");
    EXPECT_EQ(disk.files["a"], "old");

    disk.writesFail = false;
    // The success of "b" is what makes the queue try "a" again.
    queue.write("b", text("room again"));
    EXPECT_TRUE(queue.finish());
    EXPECT_EQ(disk.files["a"], "new");
    EXPECT_FALSE(queue.read("c", read));
}

TEST(SaveQueue, writesAtOnceWhenThereAreNoMoreThreads)
{
    SlowDisk disk;
    SaveQueue& queue = *disk.saves;
    // With no thread to be had, write does the disk's work itself before it returns.
    const NoMoreThreads busy;
    disk.writesFail = true;
    queue.write("a", text("1"));
    EXPECT_FALSE(queue.finish());
    disk.writesFail = false;
    queue.write("b", text("2"));
    // No finish is needed before this look: the write of "b" has also brought out the refused "a".
    EXPECT_THAT(disk.files, ElementsAre(std::pair("a", "1"), std::pair("b", "2")));
    EXPECT_TRUE(queue.finish());
}

TEST(SaveQueue, deletesWhatStillWaitsForTheDisk)
{
    SlowDisk disk;
    SaveQueue& queue = *disk.saves;
    disk.writesFail = true;
    // "Anna" begins with "Ann", which shows that a folder is matched by its whole name.
    for (const char* path : {"Ann/a", "Anna/a", "Ann/b"})
        queue.write(path, text("1"));
    queue.finish();
    queue.deleteFolder("Ann");
    disk.writesFail = false;
    queue.finish();
    EXPECT_THAT(disk.files, ElementsAre(std::pair("Anna/a", "1")));
}

TEST(SaveQueue, whatTheDiskRefusedGivesWayToOtherSavesAndKeepsNobodyFromTheirs)
{
    // Refuses single writes only, so replace is expected to succeed while ordinary saves fail.
    struct PickyDisk : FakeDevice
    {
        bool writeSaveFile(const std::string& path, const std::string& bytes) override
        {
            return !isFull && FakeDevice::writeSaveFile(path, bytes);
        }
        bool isFull = true;
    } disk;
    SaveQueue& queue = *disk.saves;
    for (const char* path : {"Ann/a", "Ann/b", "Bob/a"})
        queue.write(path, text("1"));
    EXPECT_TRUE(queue.replace("Ann", {{"a", "2"}}));
    disk.isFull = false;
    EXPECT_TRUE(queue.finish());
    // "Ann/a" has the replaced text and not the refused "1", while the refused files that replace
    // didn't name are written by finish.
    EXPECT_THAT(disk.files, ElementsAre(std::pair("Ann/a", "2"), std::pair("Ann/b", "1"), std::pair("Bob/a", "1")));
}

TEST(SaveQueue, whatTheDiskRefusedMovesWithItsFolder)
{
    SlowDisk disk;
    SaveQueue& queue = *disk.saves;
    disk.writesFail = true;
    for (const char* path : {"Ann/a", "Anna/a"})
        queue.write(path, text("1"));
    queue.finish();
    // Both texts exist only in memory here, so the move has to rename the record of "Ann/a" and
    // leave that of "Anna/a" alone.
    EXPECT_TRUE(queue.moveFolder("Ann", "Bob"));
    disk.writesFail = false;
    queue.finish();
    EXPECT_THAT(disk.files, ElementsAre(std::pair("Anna/a", "1"), std::pair("Bob/a", "1")));
}

TEST(SaveQueue, writesAnewWhatSomebodyHasTakenAway)
{
    SlowDisk disk;
    SaveQueue& queue = *disk.saves;
    disk.files["read"] = "1";
    std::string read;
    // Reading alone is enough for the queue to keep the text and restore the file later.
    queue.read("read", read);
    for (const char* path : {"written", "deleted"})
        queue.write(path, text("1"));
    queue.finish();

    // Takes away what the queue knows and adds a file it has no record of, which must be left as
    // it is.
    disk.files = {{"picture", "downloaded"}};
    queue.deleteFile("deleted");
    EXPECT_TRUE(queue.read("written", read));
    // The next save restores "read" and "written"; "deleted" stays away because its record was
    // erased.
    queue.write("next", text("1"));
    queue.finish();
    EXPECT_THAT(disk.files, ElementsAre(std::pair("next", "1"), std::pair("picture", "downloaded"),
                                        std::pair("read", "1"), std::pair("written", "1")));
}
