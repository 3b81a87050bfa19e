/*
 * Runs the text code against files that exist in the fake device's memory: choosing a language,
 * layering files, plural forms, sorting, quotes and messages. The fixture provides an English and
 * a German folder, and a test adds files before it calls setLanguage, which reads them. Most
 * checks then ask for a key and see which file's text won. The message queue is tested at the end
 * without the fixture.
 */
#include "core/EventDispatcher.h"
#include "core/FakeApplication.h"
#include "core/TestEar.h"
#include "ui/text/Localization.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/text/TextTable.h"

#include <algorithm>
#include <gmock/gmock.h>

namespace
{

class Texts : public testing::Test, public FakeApplication
{
protected:
    // The member `texts` is built before this body runs, so the files appear after its
    // construction. It works because folders and texts are looked up later, on request.
    Texts()
    {
        device.files["texts/subst.xml"] = R"(<Substitutions><Substitution from="at" to="de"/></Substitutions>)";
        device.files["texts/EN/interface.xml"] = R"(<Localization>
            <String name="YES">Yes</String>
            <String name="SAY">a\nb</String>
            <String name="ELEMENTS">things</String>
            <String name="1ELEMENTS">thing</String>
            <String name="x1ELEMENTS">-teen things</String>
            <String name="1xELEMENTS">many things</String>
        </Localization>)";
        device.files["texts/de/interface.xml"] = R"(<Localization><String name="YES">Ja</String></Localization>)";
        // A folder without an interface.xml must not be listed as a language.
        device.files["texts/pictures/yes.png"] = "no language";
    }

    void write(const std::string& file, const std::string& text) { device.files["texts/EN/" + file] = text; }

    Localization texts{"texts", "en"};
};

}

TEST_F(Texts, aLanguageIsAFolderWithAnInterface)
{
    // The folder is called "de", yet the list shows codes in capitals.
    EXPECT_THAT(texts.getAvailableLanguages(), testing::ElementsAre("DE", "EN"));
    // Before setLanguage nothing is loaded, and an unknown key comes back as itself.
    EXPECT_EQ(texts.getString("YES"), "YES");

    const struct
    {
        // An unknown code such as FR gets the texts and the folder of EN, but getCurrentLanguage
        // still returns the code that was asked for.
        const char *code, *yes, *folder;
    } cases[] = {{"EN", "Yes", "texts/EN"}, {"de", "Ja", "texts/de"}, {"FR", "Yes", "texts/EN"}};
    for (const auto& [code, yes, folder] : cases)
    {
        texts.setLanguage(code);
        EXPECT_EQ(texts.getString("YES"), yes) << code;
        EXPECT_EQ(texts.getCurrentLanguage(), code);
        EXPECT_EQ(texts.getCurrentLanguageFolder(), folder);
    }
    texts.setLanguage("DE");
    EXPECT_EQ(texts.getString("ELEMENTS"), "things") << "not translated yet";
    EXPECT_EQ(texts.getString("NO"), "NO");
    // With true as the second argument a missing text gives an empty string instead of its key.
    EXPECT_EQ(texts.getString("NO", true), "");

    texts.setRootFolder("nowhere");
    texts.setLanguage("EN");
    EXPECT_EQ(texts.getString("YES"), "YES");
    EXPECT_EQ(texts.getCurrentLanguageFolder(), "");
}

// YES tells whether a file may replace a text of interface.xml, AHOY whether the file was read at
// all. A file for another platform leaves AHOY as its bare key.
TEST_F(Texts, aFileForThisGameOrPlatformReplacesTheCommonTexts)
{
    // The opening tag is missing here because each case puts its own `root` in front.
    const std::string strings = R"(<String name="YES">Aye</String><String name="AHOY">Ahoy</String></Localization>)";
    const struct
    {
        std::string file, root, yes, ahoy;
    } cases[] = {
        {"later.xml", "<Localization>", "Yes", "Ahoy"},    // the first one counts
        {"later.xml", "<Localization platform='OSX, WIN32'>", "Aye", "Ahoy"},
        {"later.xml", "<Localization platform='OSX'>", "Yes", "AHOY"},
        {"Quorvane.xml", "<Localization>", "Aye", "Ahoy"},
    };
    for (const auto& [file, root, yes, ahoy] : cases)
    {
        write(file, root + strings);
        // Changing to DE and back makes EN load the file just written.
        texts.setLanguage("DE");
        texts.setLanguage("EN");
        EXPECT_EQ(texts.getString("YES"), yes) << file << root;
        EXPECT_EQ(texts.getString("AHOY"), ahoy) << file << root;
        // Without this the later.xml of one case would still be there when Quorvane.xml is tried.
        device.files.erase("texts/EN/" + file);
    }
    // The file holds a backslash and an n, since the string is raw; loading turns them into a line
    // break.
    EXPECT_EQ(texts.getString("SAY"), "a\nb");
}

// The key's prefix selects the form. 1, -1 and 101 take "1ELEMENTS", 11 and 21 take "x1ELEMENTS",
// 0 and 112 take "1xELEMENTS", and 2 fits none of them, so it gets the plain text.
TEST_F(Texts, numbersChooseTheFormOfAText)
{
    EXPECT_EQ(Localization::getPluralString(1, "ELEMENTS"), "ELEMENTS");    // no language yet
    texts.setLanguage("EN");
    const std::pair<int, const char*> cases[] = {{1, "thing"},       {-1, "thing"},        {2, "things"},
                                                 {0, "many things"}, {11, "-teen things"}, {21, "-teen things"},
                                                 {101, "thing"},     {112, "many things"}};
    for (const auto& [number, form] : cases)
        EXPECT_EQ(Localization::getPluralString(number, "ELEMENTS"), form) << number;
    EXPECT_EQ(Localization::getPluralString(3, "YES"), "Yes");
}

// Languages must not mix within one key. German has just the plain ELEMENTS, so the English
// "1ELEMENTS" may not step in for the number 1, while FINDS, absent from German, comes with its
// English forms.
TEST_F(Texts, ofALanguageComeFirstInAllTheirForms)
{
    device.files["texts/de/interface.xml"] =
        R"(<Localization><String name="ELEMENTS">Dinge</String><String name="EXIT_2">Gehst du?</String></Localization>)";
    write("more.xml", R"(<Localization><String name="EXIT_1">Leave?</String><String name="EXIT_2">Going?</String>
                         <String name="FINDS">finds</String><String name="1FINDS">find</String></Localization>)");
    device.files["texts/de/quotes.txt"] = "Lava,Heiß";
    write("quotes.txt", "Lava,Hot\nFox,Clever");
    write("Quorvane_quotes.txt", "Lava,Very hot");
    texts.setLanguage("DE");

    for (const int number : {0, 1, 5, 11})
        EXPECT_EQ(Localization::getPluralString(number, "ELEMENTS"), "Dinge") << number;
    EXPECT_EQ(Localization::getPluralString(1, "FINDS"), "find") << "not translated yet";
    // The choice is random, hence the repetition: if the English variants took part with equal
    // chances, 20 draws would hardly miss them.
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(Localization::getRandomString("EXIT"), "Gehst du?");

    TextTable table;
    loadLanguageTexts(table);
    // The German quote wins even over the English file for this game, and Fox falls back to
    // English.
    EXPECT_EQ(pickRandomTextOfKey("Lava", table).text, "Heiß");
    EXPECT_EQ(pickRandomTextOfKey("Fox", table).text, "Clever");
}

// Without an alphabet names compare by bytes, which puts Ä and Ö behind Z in UTF-8. With one, Ä
// counts as A, so "Ähre" precedes "Apfel" by its h, and initials that are not listed follow the
// listed ones. With lexical_order="false" an entry is a whole name: "Özön" leads, and "A" matches
// none.
TEST_F(Texts, namesAreSortedByTheAlphabetOfTheLanguage)
{
    const auto sorted = [&](const std::string& alphabet)
    {
        write("alphabet.xml", alphabet);
        texts.setLanguage("DE");
        texts.setLanguage("EN");
        std::vector<std::string> names = {"Zebra", "Apfel", "Ähre", "Özön", "1st"};
        std::stable_sort(names.begin(), names.end(), lessByLocalizedName);
        return names;
    };
    EXPECT_THAT(sorted(""), testing::ElementsAre("1st", "Apfel", "Zebra", "Ähre", "Özön"));
    EXPECT_THAT(sorted(R"(<Alphabet><Letter name="Ä">A</Letter><SortOrder>Z</SortOrder><SortOrder>A</SortOrder>
                       </Alphabet>)"),
                testing::ElementsAre("Zebra", "Ähre", "Apfel", "1st", "Özön"));
    EXPECT_THAT(sorted(R"(<Alphabet lexical_order="false"><SortOrder>Özön</SortOrder><SortOrder>A</SortOrder>
                       </Alphabet>)"),
                testing::ElementsAre("Özön", "1st", "Apfel", "Zebra", "Ähre"));
}

TEST_F(Texts, quotesAndMessagesOfThisGameReplaceTheCommonOnes)
{
    // "Steam" and "Bird,Fish" lack a text and leave no key behind. Quotation marks protect the
    // comma in "Hot, hot".
    write("quotes.txt", "Lava,\"Hot, hot\",A cook\nLava,Wait\\nthere\nSteam\nFox,Hm");
    write("Quorvane_quotes.txt", "Fox,Clever,The fox\nFox,Quick");
    write("messages.txt", "Fire,Water,Ssss\nBird,Fish");
    texts.setLanguage("EN");
    TextTable table;
    loadLanguageTexts(table);

    const auto textsOf = [&](const std::string& key)
    {
        std::vector<std::string> found;
        for (const TextEntry& entry : findTextList(key, table))
            found.push_back(entry.text + "/" + entry.extra);
        return found;
    };
    EXPECT_THAT(textsOf("Lava"), testing::ElementsAre("Hot, hot/A cook", "Wait\nthere/"));
    // Both lines of the game's file stay; they replace the common "Hm", not one another.
    EXPECT_THAT(textsOf("Fox"), testing::ElementsAre("Clever/The fox", "Quick/"));
    EXPECT_THAT(textsOf("FireWater"), testing::ElementsAre("Ssss/"));
    EXPECT_THAT(textsOf("WaterFire"), testing::ElementsAre("Ssss/"));
    // Lava, Fox and the two orders of Fire and Water, as a message is stored under both.
    EXPECT_EQ(table.size(), 4u);
    EXPECT_EQ(pickRandomText({"WaterFire"}, table).text, "Ssss");
    EXPECT_EQ(pickRandomText({"nothing"}, table).text, "");
    EXPECT_EQ(pickRandomText({}, table).text, "");
}

TEST(SimpleMessageQueue, messagesWaitInTheirOrderAndOnlyTheLastResultCounts)
{
    SimpleMessageQueue queue;
    queue.addMessage("showLocation", "a");
    // An empty message still takes a place in the queue, so hasMessage tells it from no message,
    // where getMessage returns the same empty string.
    queue.addMessage("showLocation", "");
    EXPECT_EQ(queue.getMessage("showLocation"), "a");
    EXPECT_TRUE(queue.hasMessage("showLocation"));
    EXPECT_EQ(queue.getMessage("showLocation"), "");
    EXPECT_FALSE(queue.hasMessage("showLocation"));
    EXPECT_EQ(queue.getMessage("showLocation"), "");

    EventDispatcher events;
    Ear statistics({"event_common_send_stat_cstring"});
    // The second result replaces the first instead of queueing behind it, and the two calls
    // together send one statistics event.
    queue.addMessage("REACTION_RESULT", "old");
    queue.addMessage("REACTION_RESULT", "new");
    EXPECT_EQ(statistics.heard.size(), 1u);
    EXPECT_EQ(queue.getMessage("REACTION_RESULT"), "new");
    EXPECT_FALSE(queue.hasMessage("REACTION_RESULT"));
}
