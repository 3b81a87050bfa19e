/*
 * Checks how the game's data is read: elements, reactions, packages and conditions, first from
 * small files written by the tests and at last from the game's own content. The small files mix
 * sound entries with faulty ones, and the tests compare both the tables that result and the
 * warnings logged on the way. The row numbers in the expected warnings depend on the layout of the
 * texts, so adding a line to one of them shifts the numbers. The last test plays the main episodes
 * and the quests by their own hints until nothing is left to find.
 */
#include "game/GameFixture.h"

#include <gmock/gmock.h>
#include <tinyxml.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

namespace
{

// Gives "" for a source without a reaction, so that a miss can be compared like any other result.
std::string resultOf(const ReactionTable& table, const ReactionSource& source)
{
    const LogicReactionInfo* reaction = table.find(source);
    return reaction ? joinNames(reaction->result) : "";
}

// Everything that loading says about the files.
template <class Action> std::string logOf(Action action)
{
    // Google Test allows one capture of stderr at a time, so the action must not call logOf
    // itself.
    testing::internal::CaptureStderr();
    action();
    return testing::internal::GetCapturedStderr();
}
}

struct GameDataTest : testing::Test, GameFixture
{
};

// Covers the spellings of the flags, a repeated name, a missing group and an element at the wrong
// depth.
TEST_F(GameDataTest, elementsAndTheirGroups)
{
    write("list.xml", R"(<Elements>
        <Element group="Drinks" adult="YES" remember="YES">Wine</Element>
        <Element group="Drinks" adult="1" remember="yes">Beer</Element>
        <Element group="Party" adult="true">Hangover</Element>
        <Element group="Party" quest="yes" tags="a" jsondata="{}">Guest</Element>
        <Element group="Waters">Beer</Element>
        <Element>Nothing</Element>
        <Group><Element group="Waters">Rain</Element></Group>
    </Elements>)");

    ElementTable table;
    const std::string log = logOf([&] { readElementList(table, getDataPath("data/list.xml")); });
    EXPECT_THAT(log, HasSubstr("list.xml:6: there is an element \"Beer\" already"));
    EXPECT_THAT(log, HasSubstr("list.xml:7: an element needs a name and a group"));

    // Wine, Beer, Hangover and Guest. The second Beer and the nameless group are refused, and Rain
    // is no direct child of the list.
    ASSERT_EQ(table.elements.size(), 4u);
    EXPECT_TRUE(table.hasQuestElements);
    EXPECT_TRUE(table.elements["Wine"].adult);
    // Case is ignored for adult but not for remember, so the same "YES" sets one flag and not the
    // other.
    EXPECT_FALSE(table.elements["Wine"].asLast);
    EXPECT_TRUE(table.elements["Beer"].asLast);
    EXPECT_EQ(table.elements["Beer"].group, "Drinks");
    EXPECT_EQ(table.elements["Guest"].tags + table.elements["Guest"].jsondata, "a{}");
    // Wine and the first Beer are both for adults, while Guest makes Party a group for everyone.
    EXPECT_TRUE(table.groups["Drinks"].adultOnly);
    EXPECT_FALSE(table.groups["Party"].adultOnly);

    // The table is still full here, which shows that a file that cannot be read empties it.
    readElementList(table, "nowhere.xml");
    EXPECT_THAT(table.elements, IsEmpty());
    EXPECT_FALSE(table.hasQuestElements);
}

TEST_F(GameDataTest, reactionsAreFoundInAnyOrder)
{
    // The remark and the blank line count as rows: the repeated pair stands in row 5 and the one
    // without a result in row 6.
    write("list.csv", "# The first steps, with remarks, and more\nWater, Fire, Steam\nFire, Fire, Sun, Lava\n\n"
                      "Fire, Water, Mist\nFire, Water\n");
    write("list.xml", R"(<Reactions>
        <Reaction e0="Water" e1="Fire" r0="Steam"/>
        <Reaction e0="Fire" e1="Fire" r0="Sun" r1="Lava"/>
        <Reaction e0="Earth" e1="Air" e2="Sea" e4="Fire" r0="Island"/>
        <Reaction e0="Fire" e1="Water" r0="Mist"/>
        <Reaction e0="Fire" r0="Mist"/>
        <Reaction e0="Fire" e1="Earth" r1="Mist"/>
    </Reactions>)");

    ReactionTable csv, xml;
    EXPECT_THAT(logOf([&] { csv = readReactionListCsv(getDataPath("data/list.csv")); }),
                AllOf(HasSubstr("list.csv:5: these elements have a reaction already"),
                      HasSubstr("list.csv:6: a reaction needs two elements and a result")));
    xml = readReactionListXml(getDataPath("data/list.xml"));
    // Steam and the pair of Fire remain from the CSV. The XML adds Island, while its last three
    // reactions are refused: one repeats a pair, one has a single element and one lacks r0.
    EXPECT_EQ(csv.size(), 2u);
    EXPECT_EQ(xml.size(), 3u);

    // The constructor takes two names, so sources with three or one are made by hand.
    ReactionSource three("Air", "Earth"), once;
    three.names.insert("Sea");
    once.names.insert("Fire");
    for (const ReactionTable* table : {&csv, &xml})
    {
        EXPECT_EQ(resultOf(*table, {"Fire", "Water"}), "Steam");
        EXPECT_EQ(resultOf(*table, {"Water", "Fire"}), "Steam");
        EXPECT_EQ(resultOf(*table, {"Fire", "Fire"}), "Lava,Sun");
        // A single Fire must not pass for Fire with Fire, so the source has to count repeated
        // names.
        EXPECT_EQ(resultOf(*table, once), "");
        EXPECT_EQ(resultOf(*table, {"Air", "Earth"}), "");
    }
    // The gap at e3 ends the list of elements, so e4="Fire" is no part of the source.
    EXPECT_EQ(resultOf(xml, three), "Island");
    EXPECT_EQ(csv.find({"Water", "Fire"})->toString(), "Fire,Water = Steam");
}

// Covers packages left out, refused or shared by two chains, links that run in a circle, save
// names and the unlocking attributes.
TEST_F(GameDataTest, packagesFormChains)
{
    for (const char* name : {"a", "b", "c", "d", "x", "y"})
        write(name + std::string(".xml"), "<Episode><Save>" + std::string(name) + "_save.xml</Save></Episode>");
    // The last two get save names that must be refused: one is a path, the other differs from that
    // of "a" only in case.
    write("x.xml", "<Episode><Save>../../x_save.xml</Save></Episode>");
    write("y.xml", "<Episode><Save>A_save.xml</Save></Episode>");
    write("game.xml", R"(<Game>
        <Package name="none" file="a.xml" create_if="1 == 2"/>
        <Package name="a" file="a.xml" next="b" unlocked="2" canopened="0"/>
        <Package name="b" file="b.xml" next="c" unlocked="1" reset="next"/>
        <Package name="c" file="c.xml" next="none"/>
        <Package name="d" file="d.xml" next="b" unlocked_if="$device.getPlatform == WIN32"/>
        <Package name="x" file="x.xml" next="y" inherit_progress="y"/>
        <Package name="y" file="y.xml" next="x" inherit_progress="x"/>
        <Package name="a" file="b.xml"/>
        <Package name="out" file="../../../../etc/passwd"/>
    </Game>)");

    GamePackageList list;
    const std::string log = logOf([&] { list.load(getDataPath("data/game.xml")); });
    // The walk starts at x, the first of the two in the file, and gets back there from y, so the
    // link of y is the one that is cut.
    EXPECT_THAT(log, HasSubstr("\"y\" must not lead back to \"x\""));
    EXPECT_THAT(log, HasSubstr("lies outside the data folder"));
    // Sorted by their heads. Both a and d lead to b, so b and c stand in two chains, and "none"
    // ends them because it was never added.
    EXPECT_THAT(list.chains, ElementsAre(ElementsAre("a", "b", "c"), ElementsAre("d", "b", "c"), ElementsAre("out"),
                                         ElementsAre("x", "y")));
    EXPECT_EQ(list.mainPackage, "");    // the first one is not part of this game
    // Both a and d name b as the next one, and a comes first in the file.
    EXPECT_EQ(list.lookupLink("b"), "a");
    EXPECT_EQ(list.getNext("c"), "none");
    EXPECT_EQ(list.getNext("none"), "");
    EXPECT_THAT(list.getChain("b", false), ElementsAre("a", "b"));
    EXPECT_THAT(list.getChain("b", true), ElementsAre("a", "b", "c"));
    // Only one of the two links is cut: x still inherits from y, and y from nobody.
    EXPECT_EQ(list.getEpisode("x")->inheritProgress + list.getEpisode("y")->inheritProgress, "y");

    EXPECT_EQ(list.getEpisode("x")->saveName + list.getEpisode("y")->saveName, "") << "they would write over others";

    const struct
    {
        const char* package;
        // For a, unlocked="2" does not count as 1. With neither attribute c stays locked but can
        // be opened, and d is unlocked by its condition alone.
        bool unlocked, canOpened;
    } cases[] = {{"a", false, false}, {"b", true, true}, {"c", false, true}, {"d", true, true}};
    for (const auto& [package, unlocked, canOpened] : cases)
    {
        EXPECT_EQ(list.getEpisode(package)->unlocked, unlocked) << package;
        EXPECT_EQ(list.getEpisode(package)->canOpened, canOpened) << package;
    }
}

// Saves which actions have run and reads that into conditions whose actions have changed since.
TEST_F(GameDataTest, theStateOfActionsComesBackById)
{
    // Makes three conditions. The second has no class and is refused but still takes up place 1,
    // so the others become "_0" and "_2".
    const auto conditionsOf = [&](const std::string& actions)
    {
        TiXmlDocument document;
        document.Parse(("<Actions><Condition class=\"initial\">" + actions +
                        R"(</Condition><Condition id="x"/><Condition class="initial"/></Actions>)")
                           .c_str());
        ConditionSet conditions;
        readConditions(document.RootElement(), conditions, "episode.xml");
        return conditions;
    };
    const auto doneOf = [](const ConditionSet& conditions)
    {
        std::string done;
        for (const Command& action : conditions.begin()->second->actions)
            done += action.name + (action.done ? "+" : "-");
        return done;
    };

    ConditionSet former = conditionsOf(R"(<Action id="a" cmd="a"/><Action id="b" cmd="b"/>)");
    EXPECT_THAT(former, ElementsAre(Pair("_0", testing::_), Pair("_2", testing::_)));
    EXPECT_EQ(findPendingCondition(former), former["_0"].get());    // the other has nothing to do
    former["_0"]->actions[1].done = true;
    TiXmlElement state("Actions");
    writeConditionState(former, &state);

    // The new action stands where b was. Matched by place it would be taken for done, but matched
    // by id the mark stays with b.
    const ConditionSet grown = conditionsOf(R"(<Action id="a" cmd="a"/><Action id="new" cmd="new"/>
                                               <Action id="b" cmd="b"/>)");
    readConditionState(&state, grown);
    EXPECT_EQ(doneOf(grown), "a-new-b+");

    // Older saves know the actions by their places.
    TiXmlDocument older;
    // The empty id stands for "_0", the place of the condition. "1 " is read as not done and "2"
    // as done, and the third command has no action to go to.
    older.Parse(R"(<Actions><Condition id=""><Command completed="1 "/><Command completed="2"/><Command/>
                   </Condition></Actions>)");
    const ConditionSet unnamed = conditionsOf(R"(<Action cmd="a"/><Action cmd="b"/>)");
    readConditionState(older.RootElement(), unnamed);
    EXPECT_EQ(doneOf(unnamed), "a-b+");
}

// Expects loading to log nothing at all, then plays each main episode and quest to its end.
TEST_F(GameDataTest, theGamesOwnContentIsSoundAndCanBeFinished)
{
    ContentDevice content;
    // Unregistered classes would be warned about and fail the check of the log. A plain
    // LogicCondition takes their place, and its test never holds.
    for (const char* guide : {"create_lava", "hint_dialog", "show_hint", "show_search"})    // they point at screens
        registerFactory<LogicCondition>(std::string("tutorial_") + guide);
    EXPECT_EQ(logOf([&] { start(); }), "");

    for (const std::string& package : flow->packageList.getPackageNames())    // the journey opens the quests
    {
        Game* game = flow->getGame(package);
        const bool isQuest = game->getGameType() == "quest";
        if (!isQuest && !game->isMainEpisode())
            continue;    // won otherwise
        ASSERT_TRUE(game->isPlayable()) << package;
        flow->setCurrentGame(package);
        flow->script.completePendingCommand();    // a quest begins with a scene
        // An empty source means that no hint is left. The loop relies on each reaction using up
        // its hint, or it would not end.
        for (LogicReactionInfo hint; !(hint = flow->findHintReaction()).source.names.empty();)
        {
            flow->makeReaction(hint.source, hint.result);
            flow->update(16);
        }
        EXPECT_TRUE(game->completed) << package;
        EXPECT_EQ(flow->script.getLayout(), isQuest ? package + "_progress" : "Groups");    // the way on
    }
    // The flow belongs to the fixture and would outlive the local content device, so it is ended
    // here.
    flow.reset();
}
