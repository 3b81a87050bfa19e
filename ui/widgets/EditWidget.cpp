/*
 * Edits a line of UTF-8 text with cursor, selection, clipboard and key repeat. Positions count
 * characters, and getOffset turns them into bytes. The selection lies between `anchor` and
 * `cursor`; when they are equal there is none. Typing, pasting and erasing end in replace, which
 * sets the text, places the cursor and tells the listener. Keys count while the widget has the
 * focus, which a touch gives or takes.
 */
#include "ui/widgets/EditWidget.h"

#include "core/Device.h"
#include "core/KeyCode.h"
#include "core/Utf8.h"
#include "core/Xml.h"
#include "framework/FontSize.h"
#include "framework/Graphics.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <cmath>
#include <string_view>

void EditWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Label::loadFromXml(basePath, element);
    selectedTextColor = getXmlAttributeHex(element, "c_select_txt", selectedTextColor);
    selectionColor = getXmlAttributeHex(element, "c_select", selectionColor);
    cursorColor = getXmlAttributeHex(element, "c_cursor", cursorColor);
    defaultText = getXmlAttribute(element, "def_txt", defaultText);
}

void EditWidget::willAppear()
{
    Widget::willAppear();
    // Forgets the keys of an earlier showing, which would otherwise go on repeating.
    movingKey = erasingKey = typingKey = {};
    focused = selecting = shiftDown = false;
    const Localization* texts = Localization::instance();
    setText(false, texts ? texts->getString(defaultText) : defaultText);
    setCursor(getLength(), false);
}

bool EditWidget::isCharAllowed(int character)
{
    return character >= 32 && character <= 126;
}

int EditWidget::maxLength()
{
    return 12;
}

// Text and positions

void EditWidget::setText(bool isKey, const std::string& newText)
{
    Label::setText(isKey, newText);
    const int length = getLength();
    cursor = std::min(cursor, length);
    if (anchor > length)
        anchor = cursor;
}

int EditWidget::getLength() const
{
    // Bytes of the form 10xxxxxx continue a character and aren't counted, so "Ähre" has 5 bytes
    // but length 4.
    return std::count_if(text.begin(), text.end(), [](char byte) { return (byte & 0xC0) != 0x80; });
}

// In "Ähre" position 1 is byte 2. A position beyond the end gives the size of the text.
size_t EditWidget::getOffset(int position) const
{
    std::string_view rest = text;
    for (; position > 0 && !rest.empty(); --position)
        takeCharacter(rest);
    return text.size() - rest.size();
}

// `start` must not exceed `end`, as the unsigned difference would wrap around; callers sort cursor
// and anchor first.
std::string EditWidget::getPart(int start, int end) const
{
    const size_t offset = getOffset(start);
    return text.substr(offset, getOffset(end) - offset);
}

float EditWidget::getWidth(int end) const
{
    ScalingFont* font = getFont();
    if (!font)
        return 0;
    // The same size as in drawContent, so that the cursor stands where the letters are drawn.
    const FontSize size(*font, lineHeight);
    return font->stringWidth(getPart(0, end));
}

// A touch anywhere on a letter puts the cursor before it: with right edges at 10, 20 and 30, x =
// 25 gives position 2.
int EditWidget::findPosition(const ofPoint& point) const
{
    const float x = toLocal(point).x;
    int position = 0;
    while (position < getLength() && x > getWidth(position + 1))
        ++position;
    return position;
}

// Editing

void EditWidget::setCursor(int position, bool select)
{
    cursor = position;
    if (!select)
        anchor = cursor;
    blinkClock = 0;    // it shows at once
}

void EditWidget::moveCursor(int key)
{
    const int length = getLength();
    const int target = key == Key::Left ? cursor - 1 : key == Key::Right ? cursor + 1 : key == Key::Home ? 0 : length;
    setCursor(std::clamp(target, 0, length), shiftDown);
}

void EditWidget::replace(int start, int end, const std::string& characters)
{
    const size_t offset = getOffset(start);
    std::string changed = text;
    changed.replace(offset, getOffset(end) - offset, characters);
    const int lengthBefore = getLength();
    setText(false, changed);
    // Counts from the end, since what follows `end` is unchanged. Replacing 1 to 3 of "abcd" by
    // "X" gives "aXd", and the cursor lands at 3 - (4 - 3) = 2, behind the X.
    setCursor(getLength() - (lengthBefore - end), false);
    // Comes last, so the listener finds the new text and cursor in place.
    getListener().onTextChanged(this);
}

void EditWidget::insert(const std::string& characters)
{
    // As much as there is room for, and only what may be typed.
    std::string allowed;
    const int start = std::min(cursor, anchor), end = std::max(cursor, anchor);
    // The selection will be replaced and so makes room: with a limit of 12, 10 characters and 3 of
    // them selected, 5 may come in.
    int room = getListener().maxLength() - (getLength() - (end - start));
    for (std::string_view rest = characters; !rest.empty() && room > 0;)
    {
        const char32_t character = takeCharacter(rest);
        std::string letter;
        appendCharacter(letter, character);
        if (!getListener().isCharAllowed(character) || (getFont() && !getFont()->hasLetter(character)))
            continue;    // also what the player wouldn't see
        allowed += letter;
        --room;
    }
    // If no character passes, the selected text stays.
    if (!allowed.empty())
        replace(start, end, allowed);
}

void EditWidget::erase()
{
    if (cursor != anchor)
        replace(std::min(cursor, anchor), std::max(cursor, anchor), "");
    else if (cursor > 0)
        replace(cursor - 1, cursor, "");
}

void EditWidget::copy() const
{
    if (cursor != anchor)
        Device::instance()->setClipboardText(getPart(std::min(cursor, anchor), std::max(cursor, anchor)));
}

void EditWidget::paste()
{
    insert(Device::instance()->getClipboardText());
}

// Input

bool EditWidget::touchDown(const ofPoint& point)
{
    // The base class has the first say; a touch it takes changes neither focus nor cursor.
    if (Label::touchDown(point))
        return true;

    const bool wasFocused = focused;
    focused = containsPoint(point);
    // The touch that brings the focus selects everything; the next one places the cursor and may
    // drag a selection.
    selecting = focused && wasFocused;
    if (selecting)
        setCursor(findPosition(point), false);
    else if (focused)
    {
        anchor = 0;    // all of it, so that typing replaces it
        setCursor(getLength(), true);
    }
    return focused;
}

bool EditWidget::touchMoved(const ofPoint& point)
{
    if (!selecting)
        return Label::touchMoved(point);
    setCursor(findPosition(point), true);
    return true;
}

bool EditWidget::touchUp(const ofPoint& point)
{
    selecting = false;
    return Label::touchUp(point);
}

void EditWidget::keyPressed(int key)
{
    if (!focused)
        return Label::keyPressed(key);

    switch (key)
    {
    case Key::LeftShift:
    case Key::RightShift:
        shiftDown = true;
        break;
    case Key::Enter:
        getListener().onEnter(this);
        break;
    case Key::CtrlC:
        copy();
        break;
    case Key::CtrlV:
        paste();
        break;
    case Key::Left:
    case Key::Right:
    case Key::Home:
    case Key::End:
        movingKey.press(key);
        moveCursor(key);
        break;
    case Key::Backspace:
        erasingKey.press(key);
        erase();
        break;
    case Key::Delete:
        // At the end there is nothing to delete, and erase would take the character before the
        // cursor.
        if (cursor == anchor && cursor == getLength())
            break;
        // Steps over the next character and erases backwards: in "abc" with the cursor at 1, it
        // goes to 2, and "ac" remains with the cursor at 1 again.
        if (cursor == anchor)
            setCursor(cursor + 1, false);
        erase();
        break;
    default:
        // Keys that give no printable character are neither typed nor repeated.
        if (toCharacter(key) < ' ')
            break;
        typingKey.press(key);
        type(key);
    }
}

void EditWidget::keyReleased(int key)
{
    if (!focused)
        return Label::keyReleased(key);
    if (key == Key::LeftShift || key == Key::RightShift)
        shiftDown = false;
    // Compares the key, so letting go of an older one doesn't stop the repeat of one pressed after
    // it.
    for (HeldKey* held : {&movingKey, &erasingKey, &typingKey})
        if (held->key == key)
            held->key = 0;
}

void EditWidget::type(int key)
{
    std::string character;
    appendCharacter(character, toCharacter(key));
    insert(character);
}

void EditWidget::HeldKey::press(int pressed)
{
    key = pressed;
    timeLeft = 500;
}

// The first repeat comes 500 ms after the press, later ones every 150 ms. A long update still
// gives one repeat, and the time beyond it is dropped.
bool EditWidget::HeldKey::repeats(double elapsedMs)
{
    if (key == 0 || (timeLeft -= elapsedMs) > 0)
        return false;
    timeLeft = 150;
    return true;
}

void EditWidget::update(double elapsedMs)
{
    blinkClock += elapsedMs;
    // At most one held key acts in an update, typing before erasing before moving. When one
    // repeats, the clocks of those after it stand still for that update.
    if (typingKey.repeats(elapsedMs))
        type(typingKey.key);
    else if (erasingKey.repeats(elapsedMs))
        erase();
    else if (movingKey.repeats(elapsedMs))
        moveCursor(movingKey.key);
    Label::update(elapsedMs);
}

// Drawing

void EditWidget::drawContent()
{
    ScalingFont* font = getFont();
    if (!font)
        return;

    const FontSize size(*font, lineHeight);
    const float textHeight = font->getLineHeight();
    const auto drawBar = [&](float x, float width, float height, uint32_t color)
    {
        ofSetHexColor(color);
        drawScaledRect(x, (getBounds().height - height) / 2, width, height);
    };

    const int start = std::min(cursor, anchor), end = std::max(cursor, anchor);
    // Drawn before the text, which would otherwise be covered.
    if (start != end)
        drawBar(getWidth(start), getWidth(end) - getWidth(start), textHeight * 1.1f, selectionColor);

    // Not markup: braces that were typed stay as they are.
    runs.resize(3);
    // Three runs: before, inside and after the selection. Without one the middle run is empty.
    // Just that run is flagged, though the three carry the same colour.
    const int positions[] = {0, start, end, getLength()};
    for (int i = 0; i < 3; ++i)
    {
        runs[i].text = getPart(positions[i], positions[i + 1]);
        runs[i].x = getWidth(positions[i]);
        runs[i].y = std::floor((getBounds().height - textHeight) / 2);
        runs[i].color = selectedTextColor;
        runs[i].fromMarkup = i == 1;
    }
    drawMarkupRuns(lineHeight, font, getDrawColor(), runs);

    // Shown for 500 ms, hidden for the next 500. setCursor restarts the clock, so the cursor stays
    // visible while it moves.
    const bool blinks = static_cast<int>(blinkClock / 500) % 2 == 0;
    if (focused && blinks)
        drawBar(getWidth(cursor), 2, textHeight * 1.25f, cursorColor);
}
