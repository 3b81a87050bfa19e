// What happens to a save when the disk, the machine or a stranger gets in its way.
#include "core/EventDispatcher.h"
#include "core/MainThread.h"
#include "core/Strings.h"
#include "platform/SaveFile.h"
#include "platform/SaveFolder.h"
#include "platform/SteamDeviceFixture.h"

#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstdarg>
#include <cstddef>
#include <dlfcn.h>
#include <fcntl.h>
#include <fstream>
#include <iterator>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace
{
// One call to the system that fails, counted from now.
std::atomic<const char*> failingCall = nullptr;
// Only calls of the name in failingCall count. From 2, the first passes with 1 left, the second
// fails at 0, and later ones, below 0, fail only while keepsFailing is set.
std::atomic<int> callsUntilFailure = 0;
std::atomic<bool> keepsFailing = false;
std::atomic<bool> canExchange = true;    // two folders in one step; not every disk can
// Counts calls whatever their name. From 0 the first call makes it -1, so nothing is killed unless
// a test sets it above 0.
std::atomic<int> callsUntilKilled = 0;

bool fails(const std::string& call)
{
    // The end comes before the call is passed on, so with 1 not even the first one is carried out.
    if (--callsUntilKilled == 0)
        raise(SIGKILL);
    const char* const failing = failingCall;
    if (!failing || call != failing)
        return false;
    const int left = --callsUntilFailure;
    errno = EIO;
    return left == 0 || (left < 0 && keepsFailing);
}

template <class Call> Call* findReal(const char* name)
{
    // RTLD_NEXT looks past this program's own definitions; otherwise the function could find
    // itself and call itself without end.
    return reinterpret_cast<Call*>(dlsym(RTLD_NEXT, name));
}
}

// These stand before the system's own in this program.
#define SYSTEM_CALL(result, name, parameters, arguments)                                                               \
    extern "C" result name parameters                                                                                  \
    {                                                                                                                  \
        static const auto real = findReal<result parameters>(#name);                                                   \
        return fails(#name) ? -1 : real arguments;                                                                     \
    }
SYSTEM_CALL(ssize_t, write, (int file, const void* bytes, size_t size), (file, bytes, size))
SYSTEM_CALL(ssize_t, read, (int file, void* bytes, size_t size), (file, bytes, size))
SYSTEM_CALL(int, fsync, (int file), (file))
SYSTEM_CALL(int, fdatasync, (int file), (file))
SYSTEM_CALL(int, rename, (const char* from, const char* to) noexcept, (from, to))
SYSTEM_CALL(int, link, (const char* from, const char* to) noexcept, (from, to))
SYSTEM_CALL(int, mkdir, (const char* path, mode_t mode) noexcept, (path, mode))
SYSTEM_CALL(int, unlinkat, (int folder, const char* name, int flags) noexcept, (folder, name, flags))

extern "C" int renameat2(int from, const char* name, int to, const char* newName, unsigned flags) noexcept
{
    // EINVAL is what a disk that knows no exchange answers. While canExchange is false, fails()
    // isn't asked, so such a call counts neither towards a failure nor towards the kill.
    errno = EINVAL;
    return !canExchange || fails("renameat2") ? -1 : syscall(SYS_renameat2, from, name, to, newName, flags);
}

extern "C" int open(const char* path, int flags, ...)
{
    va_list rest;
    va_start(rest, flags);
    // Callers pass a mode only along with O_CREAT; to fetch an argument that isn't there is
    // undefined.
    const mode_t mode = flags & O_CREAT ? va_arg(rest, mode_t) : 0;
    va_end(rest);
    static const auto real = findReal<int(const char*, int, ...)>("open");
    return fails("open") ? -1 : real(path, flags, mode);
}

namespace
{
struct SaveFaults : SteamDeviceTest
{
    // An ASSERT may leave a test midway, and what comes after it, the base class's destructor
    // included, needs calls that work again.
    ~SaveFaults() override { failingCall = nullptr; }

    // Leaves newer as the save and older as its previous copy, as the second write keeps what the
    // first one made.
    void startWith(const std::string& older, const std::string& newer)
    {
        fs::remove_all(device->getSaveRoot());
        fs::create_directories(device->getSaveRoot());
        ASSERT_TRUE(device->writeSaveFile(save, older));
        ASSERT_TRUE(device->writeSaveFile(save, newer));
    }
    void damage(const std::string& bytes) { std::ofstream(save, std::ios::binary) << bytes; }
    std::string getBytes()
    {
        std::string bytes;
        readWholeFile(save, bytes);
        return bytes;
    }
};
}

TEST_F(SaveFaults, whateverFailsWhatWasReportedWrittenIsThere)
{
    for (const char* call : {"open", "write", "fsync", "fdatasync", "rename", "link", "read"})
    {
        bool hasFailed = true;
        // Each round lets the nth call of that name fail, once and then for good. The rounds end
        // when nth is larger than the number of calls made, which leaves the counter above 0.
        for (int nth = 1; hasFailed; ++nth)
            for (const bool forGood : {false, true})
            {
                startWith("first", "second");
                callsUntilFailure = nth;
                keepsFailing = forGood;
                failingCall = call;
                const bool isWritten = device->writeSaveFile(save, "third");
                const std::string readMeanwhile = read();
                const bool isWrittenAfterwards = device->writeSaveFile(save, "fourth");
                failingCall = nullptr;
                hasFailed = callsUntilFailure <= 0;

                const std::string kept = readAnew();
                const std::string what = std::string(call) + " " + std::to_string(nth) + (forGood ? " on" : "");
                // A write that reports failure may still have put its text there:
                // writeFileAtomically renames first and syncs the folder after, and a failed sync
                // gives false. So after two failures three texts are allowed, but after a reported
                // success nothing older is.
                if (isWrittenAfterwards)
                    EXPECT_EQ(kept, "fourth") << what;
                else if (isWritten)
                    EXPECT_TRUE(kept == "third" || kept == "fourth") << what << ": " << kept;
                else
                    EXPECT_TRUE(kept == "second" || kept == "third" || kept == "fourth") << what << ": " << kept;
                // By now this is at best a previous copy; to get it would mean that a passing
                // fault had been taken for damage. No save at all is allowed.
                EXPECT_NE(readMeanwhile, "first") << what;
            }
    }
}

namespace
{
struct SavesFromElsewhere : SaveFaults
{
    // Writes plain text, old1 to old4 in the order of the names, which unframeSaveText gives back
    // unchanged. Emptying the save root also removes a link that stood there as the player's
    // folder.
    void makePlayer(const std::string& place)
    {
        fs::remove_all(device->getSaveRoot());
        fs::create_directories(device->getSaveRoot());
        fs::create_directories(place + "/pictures");
        int number = 0;
        for (const char* name : {"a.xml", "b.xml", "c.xml", "pictures/e.png"})
            std::ofstream(joinPath(place, name)) << "old" << ++number;
    }
    bool replace() { return device->replaceSaveFiles(ann, {{"a.xml", "new1"}, {"b.xml", ""}, {"d.xml", "new2"}}); }
    std::string readAll()
    {
        std::string all, text;
        for (const char* name : {"a.xml", "b.xml", "c.xml", "d.xml", "pictures/e.png"})
            all += (device->readSaveFile(joinPath(ann, name), text) ? text : "none") + " ";
        return all;
    }

    const std::string ann = application.getSavePath("Ann");
    // Each file adds its text and a space. The two spaces after new1 are the emptied b.xml, and
    // c.xml and the picture, which replace() doesn't name, must come along as they were.
    const std::string former = "old1 old2 old3 none old4 ", other = "new1  old3 new2 old4 ";
};

std::ptrdiff_t countEntries(const fs::path& folder)
{
    return std::distance(fs::directory_iterator(folder), {});
}
}

TEST_F(SavesFromElsewhere, comeWholeOrNotAtAllWhateverFails)
{
    for (const bool inOneStep : {true, false})
        for (const char* call :
             {"open", "write", "fsync", "fdatasync", "rename", "renameat2", "link", "mkdir", "unlinkat"})
        {
            bool hasFailed = true;
            for (int nth = 1; hasFailed; ++nth)
                for (const bool forGood : {false, true})
                {
                    makePlayer(ann);
                    canExchange = inOneStep;
                    callsUntilFailure = nth;
                    keepsFailing = forGood;
                    failingCall = call;
                    const bool isReplaced = replace();
                    failingCall = nullptr;
                    hasFailed = callsUntilFailure <= 0;
                    canExchange = true;

                    SCOPED_TRACE(formatString("%s %d%s%s", call, nth, forGood ? " on" : "", inOneStep ? "" : " slow"));
                    const std::string& expected = isReplaced ? other : former;
                    // Where the exchange takes two steps, failing renames can leave the player's
                    // folder missing until finish() runs once more, so there nothing is compared
                    // yet.
                    EXPECT_EQ(inOneStep ? readAll() : expected, expected);
                    readAnew();
                    EXPECT_EQ(readAll(), expected);
                    // The player's folder and .lock. Hidden entries are counted too, so a .Ann.new
                    // left behind would make it 3.
                    EXPECT_EQ(countEntries(device->getSaveRoot()), 2) << "with the lock";
                }
        }
}

// At each call to the system. The player's folder may also be a link to a link.
TEST_F(SavesFromElsewhere, comeWholeOrNotAtAllWhenTheGameIsKilled)
{
    const std::string elsewhere = folder + "/elsewhere", shortcut = folder + "/shortcut";
    fs::create_directory_symlink(elsewhere + "/ann", shortcut);
    for (const bool isLink : {false, true})
        for (const bool inOneStep : {true, false})
        {
            // A status of SIGKILL reads as ended by that signal, which lets the loop begin. It
            // goes on until nth is past the last call and the game ends by itself.
            int status = SIGKILL;
            for (int nth = 1; WIFSIGNALED(status); ++nth)
            {
                SCOPED_TRACE(formatString("%s %d%s", isLink ? "link" : "folder", nth, inOneStep ? "" : " slow"));
                fs::remove_all(elsewhere);
                makePlayer(isLink ? elsewhere + "/ann" : ann);
                if (isLink)
                    fs::create_directory_symlink(shortcut, ann);
                // The child has its own copy of the counters, so the kill set there can't strike
                // this process.
                const pid_t game = fork();
                if (game == 0)
                {
                    canExchange = inOneStep;
                    callsUntilKilled = nth;
                    _exit(replace() ? 0 : 1);
                }
                waitpid(game, &status, 0);
                EXPECT_TRUE(WIFSIGNALED(status) || WEXITSTATUS(status) == 0);

                readAnew();
                const std::string all = readAll();
                // After a kill both states will do, but never a mixture; a game that ended by
                // itself must show the new files.
                EXPECT_TRUE(all == other || (all == former && WIFSIGNALED(status))) << all;
                EXPECT_EQ(countEntries(device->getSaveRoot()), 2) << "with the lock";
                // With a link, the work is done beside the real folder, so elsewhere must hold
                // nothing but ann. Without one there is no such folder to count.
                EXPECT_EQ(isLink ? countEntries(elsewhere) : 1, 1);
            }
        }
}

TEST_F(SaveFaults, everyDamageIsNoticedAndHealed)
{
    startWith("older", "a newer save that is long enough for several blocks");
    const std::string newer = read(), whole = getBytes();
    // Each kind of damage must bring back the previous copy. Healing uses that copy up, so both
    // saves are written anew for the next kind.
    const auto expectHealed = [&](const std::string& what)
    {
        const std::string text = readAnew();
        EXPECT_EQ(text, "older") << what;
        startWith("older", newer);
    };

    // Changes are tried from the encrypted part on. A changed bit in the vector before it changes
    // just the same bit in the first block's text, which can still be plain text.
    constexpr std::size_t firstReadByte = 28;    // before it stands what any game may have written
    // At 0 the file is empty, which would be a sound empty save if no previous copy stood beside
    // it. At 3 just AES is left, and up to 27 the header is cut.
    for (std::size_t i = 0; i < whole.size(); i += 3)
    {
        damage(whole.substr(0, i));
        expectHealed("cut after " + std::to_string(i));
        for (const char bit : {1, 64})
            if (i >= firstReadByte)
            {
                std::string flipped = whole;
                flipped[i] ^= bit;
                damage(flipped);
                expectHealed("changed at " + std::to_string(i));
            }
    }

    fs::remove(save);
    expectHealed("missing");
    fs::remove(save);
    fs::create_directories(save + "/photos");
    expectHealed("a folder");
    fs::remove(save);
    mkfifo(save.c_str(), 0600);
    expectHealed("a pipe");
    fs::remove(save);
    damage("AES");
    // The file has the size, 214748364800 bytes, but takes hardly any room, as nothing is written
    // there. The size must be checked before memory for it is asked.
    fs::resize_file(save, uint64_t(200) << 30);
    expectHealed("larger than any disk");
    damage("<Save>" + std::string(2 << 20, ' ') + "</Save>");
    expectHealed("larger than any save");
}

namespace
{
struct Ear : EventListener
{
    Ear()
    {
        runMainThreadTasks();    // what earlier tests have left
        for (const char* event : {"event_save_repaired", "event_save_lost", "event_save_unreadable",
                                  "event_save_failed", "event_save_homeless"})
            EventDispatcher::instance().subscribe(event, this);
    }
    bool onEvent(const Event& event) override
    {
        // The first 11 letters, event_save_, are common to all five names, so event_save_lost is
        // heard as lost.
        heard += event.name.substr(11) + " ";
        return false;
    }
    std::string listen()
    {
        runMainThreadTasks();
        return std::exchange(heard, "");
    }

    std::string heard;
};
}

TEST_F(SaveFaults, thePlayerHearsOfIt)
{
    startWith("older", "newer");
    Ear ear;
    damage("AES");
    read();
    EXPECT_EQ(ear.listen(), "repaired ");
    damage("AES");
    fs::remove(previousCopyOf(save));
    read();
    EXPECT_EQ(ear.listen(), "lost ");

    startWith("older", "newer");
    callsUntilFailure = 1;
    keepsFailing = true;
    failingCall = "read";
    EXPECT_EQ(read(), "no save");
    EXPECT_EQ(read(), "no save");
    failingCall = nullptr;
    // The disk works again, but what lies there was never read, so the new game mustn't take its
    // place. Two failed reads gave one message, and the refused write adds none.
    device->saves->write(save, [] { return "a new game"; });
    EXPECT_FALSE(device->saves->finish()) << "over one that nobody has read";
    EXPECT_EQ(ear.listen(), "unreadable ");
    EXPECT_EQ(readAnew(), "newer");
}

TEST_F(SaveFaults, aDiskThatRefusesSomeFilesIsOneTroubleUntilItTakesThem)
{
    Ear ear;
    const std::string other = application.getSavePath("other.xml");
    for (const std::string time : {"1", "2"})
    {
        for (const char* find : {"a", "b", "c"})
        {
            device->saves->write(save, [] { return std::string(2 << 20, ' '); });    // which nobody could read again
            device->saves->write(other, [text = time + find] { return text; });
            EXPECT_FALSE(device->saves->finish());
        }
        // Three refusals, one message. That other is written in between doesn't end the trouble;
        // only once save itself is taken does the next refusal count as new, which the second time
        // shows.
        EXPECT_EQ(ear.listen(), "failed ") << time;
        std::string text;
        EXPECT_TRUE(device->readSaveFile(other, text));
        EXPECT_EQ(text, time + "c");
        device->saves->write(save, [] { return "fits"; });
        EXPECT_TRUE(device->saves->finish());
    }
    EXPECT_EQ(readAnew(), "fits");
}

// What can't be read stays safe under the new name as well.
TEST_F(SaveFaults, aPlayersFolderMovesWholeOrNotAtAll)
{
    startWith("older", "newer");
    const std::string former = application.getSavePath("default"), ann = application.getSavePath("Ann");
    for (const char* game : {"/a.xml", "/b.xml"})
        ASSERT_TRUE(device->writeSaveFile(former + game, "found"));
    Ear ear;
    callsUntilFailure = 1;
    keepsFailing = true;
    failingCall = "read";
    std::string text;
    SaveQueue& saves = *device->saves;
    EXPECT_FALSE(saves.read(former + "/a.xml", text));
    failingCall = "rename";
    callsUntilFailure = 1;
    EXPECT_FALSE(saves.moveFolder(former, ann));
    failingCall = nullptr;
    EXPECT_EQ(ear.listen(), "unreadable failed ");
    EXPECT_FALSE(fs::exists(ann));

    failingCall = "fsync";
    callsUntilFailure = 1;
    EXPECT_TRUE(saves.moveFolder(former, ann)) << "it has moved, though the disk promises nothing";
    failingCall = nullptr;
    // It was under default that a.xml couldn't be read, yet the write under Ann must be refused.
    saves.write(ann + "/a.xml", [] { return "new"; });
    EXPECT_FALSE(saves.finish());
    EXPECT_TRUE(device->readSaveFile(ann + "/a.xml", text));
    EXPECT_EQ(text, "found");
    EXPECT_TRUE(device->moveDirectory(former, application.getSavePath("Bob"))) << "nothing is there to be lost";
    EXPECT_FALSE(device->moveDirectory(ann, folder));
    EXPECT_EQ(fs::exists(former), false);
}

TEST_F(SaveFaults, withoutAFolderOfItsOwnTheGameSaysSo)
{
    Ear ear;
    const TestFolder elsewhere;
    const fs::path formerPlace = fs::current_path();
    fs::current_path(elsewhere.path());
    fs::remove_all(device->getSaveRoot());
    // mkdir finds the name taken and stat finds no folder there, so makePrivateFolder has to give
    // up.
    std::ofstream(device->getSaveRoot()) << "in the way";
    const SteamDevice homeless(folder + "/data");
    fs::current_path(formerPlace);
    EXPECT_TRUE(homeless.getSaveRoot().ends_with("/temp"));
    EXPECT_EQ(ear.listen(), "homeless ");
}

TEST(SaveFolder, isNotMadeWhereTheSystemTakesNone)
{
    EXPECT_FALSE(makePrivateFolder("/proc/Ann/Quorvane"));
}

TEST_F(SaveFaults, aPlayersFolderMayLieElsewhereButNoOtherLinkLeadsAnywhere)
{
    const std::string elsewhere = folder + "/elsewhere", diary = folder + "/diary.txt",
                      ann = joinPath(elsewhere, "ann");
    fs::create_directories(ann);
    std::ofstream(diary) << "dear diary";
    fs::create_directory_symlink(ann, application.getSavePath("Ann"));
    save = application.getSavePath("Ann/game.xml");
    EXPECT_TRUE(device->writeSaveFile(save, "old"));
    EXPECT_TRUE(device->replaceSaveFiles(application.getSavePath("Ann"), {{"game.xml", "found"}}));
    EXPECT_EQ(readAnew(), "found");
    EXPECT_TRUE(fs::exists(joinPath(ann, "game.xml")));
    std::vector<FileEntry> players;
    device->listFiles(device->getSaveRoot(), players);
    EXPECT_TRUE(players[0].isFolder);

    fs::rename(elsewhere, folder + "/away");    // a disk that isn't there today
    // A link that leads nowhere makes the save unreadable, not missing; as a missing one it could
    // be written over by the new game.
    EXPECT_EQ(readAnew(), "no save");
    device->saves->write(save, [] { return "a new game"; });
    EXPECT_FALSE(device->saves->finish());
    fs::rename(folder + "/away", elsewhere);
    EXPECT_EQ(readAnew(), "found");

    // Its disk can't exchange folders in one step, and the game was ended between the two.
    for (const std::string& target : {ann, ann + "/", std::string("../../elsewhere/ann")})
    {
        fs::remove(application.getSavePath("Ann"));
        fs::create_directory_symlink(target, application.getSavePath("Ann"));
        fs::rename(ann, joinPath(elsewhere, ".ann.former"));
        EXPECT_EQ(readAnew(), "found") << target;
    }

    // Only the player's folder itself may be a link. This one, inside it, would lead to the diary,
    // so reading, writing and deleting must all stop at it.
    fs::create_directory_symlink(folder, joinPath(ann, "pictures"));
    const std::string linked = application.getSavePath("Ann/pictures/diary.txt");
    std::string text;
    EXPECT_FALSE(device->readSaveFile(linked, text));
    EXPECT_FALSE(device->writeSaveFile(linked, "mana 5"));
    device->deleteFile(linked);

    fs::remove(save);
    fs::create_symlink(diary, save + ".tmp");
    fs::create_symlink(diary, save);
    EXPECT_EQ(readAnew(), "old") << "the copy";
    EXPECT_TRUE(device->writeSaveFile(save, "mana 5"));
    EXPECT_EQ(read(), "mana 5");

    // Had the delete or one of the writes followed a link, the diary would be gone or hold other
    // words.
    readWholeFile(diary, text);
    EXPECT_EQ(text, "dear diary");
}

TEST_F(SaveFaults, onlyThePlayerMayLookIn)
{
    fs::permissions(device->getSaveRoot(), fs::perms::all);
    readAnew();
    const std::string saveOfAnn = application.getSavePath("Ann/game.xml");
    device->writeSaveFile(saveOfAnn, "secret");
    // The root was opened to everyone on purpose and must have been closed again; the folder and
    // the file are made by the write.
    for (const std::string& path : {device->getSaveRoot(), application.getSavePath("Ann"), saveOfAnn})
        EXPECT_EQ(fs::status(path).permissions() & (fs::perms::group_all | fs::perms::others_all), fs::perms::none)
            << path;
}
