/*
 * Types into an EditWidget by touches and key presses and compares its text and the clipboard with
 * what is expected. The fixture loads one widget holding "Ada" and is itself a listener, but its
 * rules count only in tests that set edit->listener. Keys go in at the root, so a test has to
 * click the widget before they reach it.
 */
#include "ui/widgets/EditWidget.h"

#include "core/KeyCode.h"
#include "ui/TestScreen.h"

namespace
{

class Editing : public TestScreen, public EditListener
{
protected:
    using enum Key::Code;

    void SetUp() override
    {
        load(R"(<Widget><EditWidget name="edit" width="300" height="40" font="button" def_txt="Ada"/></Widget>)");
        edit = find<EditWidget>("edit");
    }
    bool isCharAllowed(int character) override { return character != '!'; }
    int maxLength() override { return 8; }
    void onEnter(EditWidget*) override { entered = true; }

    // Shift stays down until the end of the list, so the keys after it extend the selection: End,
    // LeftShift, Left, Left in "abcd" selects "cd".
    void press(std::initializer_list<int> keys)
    {
        for (const int key : keys)
        {
            root->keyPressed(key);
            if (key != LeftShift)
                root->keyReleased(key);
        }
        root->keyReleased(LeftShift);
    }

    EditWidget* edit = nullptr;
    bool entered = false;
};

}

TEST_F(Editing, theFirstTouchSelectsAllTheNextPlacesTheCursor)
{
    EXPECT_EQ(edit->getText(), "Ada");
    press({'x'});
    EXPECT_EQ(edit->getText(), "Ada") << "without the focus";
    // This gives the focus and selects "Ada", so that 'B' replaces it.
    click(290, 20);
    press({'B', 'o', 'b'});
    EXPECT_EQ(edit->getText(), "Bob");
    click(1, 20);
    press({'>'});
    EXPECT_EQ(edit->getText(), ">Bob");
    click(290, 20);
    press({'<'});
    EXPECT_EQ(edit->getText(), ">Bob<");
    // Beyond the width of 300, so the focus is lost.
    click(600, 20);
    press({'x'});
    EXPECT_EQ(edit->getText(), ">Bob<");
}

TEST_F(Editing, keysMoveSelectCopyAndPaste)
{
    // Each list begins with Home or End to fix the cursor after setText. The paste cases need the
    // "ab" that an earlier case copied; "abcd" has room for it twice within 8 characters.
    const struct
    {
        const char* what;
        std::initializer_list<int> keys;
        const char* text;
    } cases[] = {
        {"end", {End, 'x'}, "abcdx"},
        {"home", {Home, 'x'}, "xabcd"},
        {"left", {End, Left, Left, 'x'}, "abxcd"},
        {"erase", {End, Left, Backspace}, "abd"},
        {"erase at the start", {Home, Backspace}, "abcd"},
        {"delete", {Home, Delete, Delete}, "cd"},
        {"delete at the end", {End, Delete}, "abcd"},
        {"replace a selection", {End, LeftShift, Left, Left, 'x'}, "abx"},
        {"a selection that shrinks again", {End, LeftShift, Left, Left, Right, Backspace}, "abc"},
        {"select to the start", {Home, Right, Right, LeftShift, Home, Backspace}, "cd"},
        {"copy and paste", {Home, LeftShift, Right, Right, CtrlC}, "abcd"},
        {"...", {End, CtrlV}, "abcdab"},
        {"too long a text", {End, CtrlV, CtrlV, CtrlV}, "abcdabab"},
        {"what may not be typed", {End, '!'}, "abcd"},
    };
    edit->listener = this;
    click(10, 20);
    for (const auto& [what, keys, text] : cases)
    {
        edit->setText(false, "abcd");
        press(keys);
        EXPECT_EQ(edit->getText(), text) << what;
    }
    device.clipboard = files.clipboard = "1!2\n3";
    edit->setText(false, "");
    press({CtrlV, Enter});
    EXPECT_EQ(edit->getText(), "123");
    EXPECT_TRUE(entered);
}

TEST_F(Editing, lettersOfAllLanguagesAreWhole)
{
    edit->listener = this;
    click(10, 20);
    edit->setText(false, "Жанна");
    // The cursor counts letters, not UTF-8 bytes: "Жанн" after Backspace, then é goes in before
    // the last н.
    press({End, Backspace, Left, 0xE9, LeftShift, Left, CtrlC});
    EXPECT_EQ(edit->getText(), "Жанéн");
    EXPECT_EQ(files.clipboard, "é");
}

TEST_F(Editing, aHeldKeyRepeats)
{
    click(10, 20);
    edit->setText(false, "abcdef");
    root->keyPressed(End);
    root->keyReleased(End);
    root->keyPressed(Backspace);
    EXPECT_EQ(edit->getText(), "abcde");
    // The first repeat comes after 500 ms, here 490 + 10.
    update(490);
    EXPECT_EQ(edit->getText(), "abcde");
    update(10);
    EXPECT_EQ(edit->getText(), "abcd");
    update(50, 6);
    EXPECT_EQ(edit->getText(), "ab");
    root->keyReleased(Backspace);
    update(50, 10);
    EXPECT_EQ(edit->getText(), "ab");
}
