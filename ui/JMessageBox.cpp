/*
 * Shows a message with one to three buttons and remembers which was pressed. Texts, price and
 * button count are kept in the object, and layoutChildren() puts them into the widgets.
 * willAppear() resets the answer, spreads a shade over the screen and finds the parts of the
 * layout; update() keeps the shade on the right screen and runs its fade. A click stores the
 * answer and then closes the box. Parts that a layout lacks stay null and are passed over.
 */
#include "ui/JMessageBox.h"

#include "core/Application.h"
#include "framework/ScalingFont.h"
#include "framework/ScreenMetrics.h"
#include "ui/Layout.h"
#include "ui/MessageBoxPool.h"
#include "ui/Screens.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/PriceTag.h"

#include <algorithm>

JMessageBox::JMessageBox(const std::string& layoutFile) : layoutFile(layoutFile)
{
    setXmlFile(layoutFile.empty() ? "message_box/message_box.xml" : layoutFile);
}

JMessageBox::~JMessageBox() = default;

void JMessageBox::setField(int field, const std::string& text)
{
    // Only stored here; the label gets it in layoutChildren(), so this works before the parts are
    // found.
    fields[field] = text;
    markLayoutDirty();
}

void JMessageBox::setTexts(const std::string& message, const std::string& first, const std::string& second)
{
    if (!message.empty())
        setField(Message, message);
    // "OK" and "" give one button with its text in the middle, "Yes" and "No" give two, left and
    // right. An empty first text keeps the one stored before.
    buttonCount = second.empty() ? 1 : 2;
    if (!first.empty())
        setField(second.empty() ? MiddleText : LeftText, first);
    if (!second.empty())
        setField(RightText, second);
}

void JMessageBox::setPrice(const std::string& text, const std::string& icon)
{
    priceText = text;
    priceIcon = icon;
    markLayoutDirty();
}

// Coming and going

void JMessageBox::willAppear()
{
    // A box may be shown again, so the last answer is wiped.
    result = Open;
    showShade();
    Dialog::willAppear();    // whoever hears of it may close the box again
    findParts();
    markLayoutDirty();
}

void JMessageBox::findParts()
{
    messageField = findChild("message_field", true);
    messageLabel = messageField ? messageField->findChildOf<Label>("message") : nullptr;
    leftText = findChildOf<Label>("left_text");
    middleText = findChildOf<Label>("middle_text");
    rightText = findChildOf<Label>("right_text");

    leftButton = findChildOf<JButton>("left");
    middleButton = findChildOf<JButton>("middle");
    rightButton = findChildOf<JButton>("right");
    closeButton = findChildOf<JButton>("close");
    for (JButton* button : {leftButton, middleButton, rightButton, closeButton})
        if (button)
            button->delegate = this;
    if (leftButton)
        leftButton->set("press_rest", "1");    // it may pay or delete
    findPriceTag();
}

// What something costs lies on the button that pays for it, what a box gives lies below its message.
void JMessageBox::findPriceTag()
{
    priceTag = nullptr;
    // The later place wins: with two or three buttons a tag on the left button beats one in the
    // message field. The count is read at showing time, so a later setTexts() doesn't change the
    // choice.
    for (Widget* const place : {messageField, static_cast<Widget*>(buttonCount == 1 ? nullptr : leftButton)})
        if (auto* const tag = place ? place->findChildOf<PriceTag>("price") : nullptr)
        {
            // Hidden until layoutPrice() finds that there is a price; a tag that loses stays
            // hidden.
            tag->setVisible(false);
            priceTag = tag;
        }
}

void JMessageBox::showShade()
{
    shade.setImagePath("message_box/semiblack.png");
    shade.setRect(ScreenMetrics::instance().getWindowRect());
    fadeShade(0, 1, 0.2f);
    coverScreen();
}

// The one that it belongs to, else whichever the player sees: the answer to the box before may lead to another.
void JMessageBox::coverScreen()
{
    const int belowDialogs = 2000;
    auto* const ownScreen = dynamic_cast<Layout*>(getParent());
    Layout* const screen = ownScreen ? ownScreen : getCurrentLayout();
    // update() comes here again and again, so a shade that already lies on the right screen is
    // left alone.
    if (!screen || shade.getParent() == screen)
        return;
    shade.removeFromParent();
    screen->addChild(&shade, belowDialogs, true);
}

void JMessageBox::fadeShade(float from, float to, float seconds)
{
    shade.setAlpha(from);
    // A fade still running would set the alpha against the new one.
    shadeEffectors.clear();
    shadeEffectors.addEffector(std::make_unique<EffectorWidgetAlpha>(&shade, 0, seconds, from, to));
}

void JMessageBox::didDisappear()
{
    shade.removeFromParent();
    shade.setImagePath("");
    Dialog::didDisappear();
    if (pool && !isManaged() && Application::instance()->isStartUpComplete())    // else its screen alone has left
        pool->release(this);
}

void JMessageBox::close()
{
    if (closing)
        return;
    Dialog::close();
    // Asked again, as the base class decides whether closing starts. The test above keeps a second
    // call from restarting the fade.
    if (closing)
        fadeShade(1, 0, 0.1f);
}

void JMessageBox::finishClose()
{
    // Replaces an answer already given, so a box closed at once reads as Closed.
    result = Closed;
    Dialog::finishClose();
}

void JMessageBox::onClose()
{
    result = Closed;
}

void JMessageBox::update(double elapsedMs)
{
    // A closing box leaves its shade where it is, even when the screen changes.
    if (!closing)
        coverScreen();
    shadeEffectors.update(elapsedMs);
    Dialog::update(elapsedMs);    // last: its contents may end it
}

void JMessageBox::buttonClicked(JButton* button)
{
    if (closing || !button)
        return;
    // The answer has to stand before close(), since getAnswer() reads it later. A button that is
    // none of the four closes nothing.
    if (button == leftButton)
        result = LeftButton;
    else if (button == middleButton)
        result = MiddleButton;
    else if (button == rightButton)
        result = RightButton;
    else if (button == closeButton)
        result = Closed;
    else
        return;
    close();
}

// Contents

void JMessageBox::layoutChildren()
{
    Dialog::layoutChildren();
    showButtons();

    const std::pair<int, Label*> labels[] = {
        {Message, messageLabel}, {LeftText, leftText}, {MiddleText, middleText}, {RightText, rightText}};
    for (const auto& [field, label] : labels)
        if (const auto text = fields.find(field); label && text != fields.end())
            label->setText(true, text->second);

    layoutPrice();
    // Last, as it measures the message and the price, which need their texts by then.
    centreMessage();

    if (Widget* backdrop = findChild("black"))    // larger than any screen, wherever the box stands
    {
        const ScreenMetrics& metrics = ScreenMetrics::instance();
        const ofPoint place = getPosition();
        backdrop->setRect(metrics.toLogicalRect(
            {-2 * place.x, -2 * place.y, 2.0f * metrics.designWidth, 2.0f * metrics.designHeight}));
    }
}

void JMessageBox::showButtons()
{
    // Any other count leaves the buttons as they are.
    if (buttonCount < 1 || buttonCount > 3)
        return;
    JButton* const buttons[] = {leftButton, middleButton, rightButton};
    for (int i = 0; i < 3; ++i)
    {
        if (!buttons[i])
            continue;
        const bool isMiddle = i == 1;
        // One button is the middle one, two are left and right, three are all. With 2 the right
        // side is false, which matches the buttons that aren't in the middle.
        buttons[i]->setVisible(buttonCount == 3 || isMiddle == (buttonCount == 1));
        fitButton(*buttons[i], i - 1);
    }
}

// Three have room as narrow ones, where the layout has pictures of such.
void JMessageBox::fitButton(JButton& button, int stepsFromMiddle)
{
    const std::string narrow = "narrow";
    const bool isNarrow = buttonCount == 3 && button.getStateImage(narrow);
    // Where the state already fits, repeated layouts don't move the button.
    if (isNarrow == (button.getState() == narrow))
        return;

    button.setState(isNarrow ? narrow : "");
    const ofRectangle &usual = button.getOriginalRect(), &size = button.getRect();
    const float gap = 24, middle = (getBounds().width - size.width) / 2;
    // In a box 600 wide with buttons of 160, middle is 220 and a step is 184, so they stand at 36,
    // 220 and 404. Otherwise the button returns to its x from the layout.
    button.setPositionXY(isNarrow ? middle + stepsFromMiddle * (size.width + gap) : usual.x, size.y);
}

void JMessageBox::layoutPrice()
{
    if (!priceTag)
        return;
    if (!priceText.empty())
    {
        ofRectangle size = priceTag->getOriginalRect();
        // Starts without a width, so the fit doesn't build on an earlier, longer price.
        size.width = 0;
        priceTag->setSize(size);
        priceTag->setText(false, priceText);
        priceTag->setIconImage(priceIcon);
        priceTag->layoutChildren();
        priceTag->fitToChildren(false);
    }
    priceTag->setVisible(!priceText.empty());
    priceTag->getParent()->markLayoutDirty();    // the caption beside it makes room
}

void JMessageBox::centreMessage()
{
    if (!messageField || !messageLabel)
        return;

    ofRectangle message = messageLabel->getRect();
    // Starts without a height, so the fit measures this text and not a longer one before it.
    message.height = 0;
    messageLabel->setRect(message);
    messageLabel->fitToChildren(false);
    message = messageLabel->getRect();

    // A tag on the button takes no room in the message field.
    PriceTag* const tag = priceTag && priceTag->getParent() == messageField ? priceTag : nullptr;
    ofRectangle field = messageField->getRect();
    ofRectangle price;
    float gap = 0;
    if (tag)
        price = tag->getRect();
    if (tag && tag->hasText() && tag->isVisible())
    {
        const ScalingFont* font = messageLabel->getFont();
        const float fontLine = font ? font->getLineHeight() : 0;
        gap = std::max(static_cast<float>(messageLabel->lineHeight), fontLine);
        // Message 120, price 50 and a line of 40 make 210, too much for a field of 200. The gap
        // shrinks to 20, the contents to 190, and they start at 5 with the price at 145.
        if (message.height + price.height + gap > field.height)
            gap = fontLine / 2;
    }
    else
        price.height = 0;

    const float contents = message.height + price.height + gap;
    // With a frame the field takes the height of its contents, so y becomes 0; without one they
    // are centred in the field as it is.
    if (findChild("frame"))
    {
        fitPart(*messageField, contents);
        field.height = contents;
    }
    const float y = (field.height - contents) * 0.5f;
    messageLabel->setPositionXY(message.x, y);
    if (tag)
        tag->setPositionXY((field.width - price.width) * 0.5f, y + message.height + gap);
}

// What stands below the part moves along, and the middle of the box stays where it is.
void JMessageBox::fitPart(Widget& part, float height)
{
    // The end is taken before the stretch moves it. From 200 to 260 high, more is 60: part, frame
    // and box grow by it, and children that start at the old end or below move down by it. It is
    // negative when the part shrinks.
    const float end = part.getRect().y + part.getRect().height, more = height - part.getRect().height;
    const auto stretch = [more](Widget& widget)
    {
        ofRectangle rect = widget.getRect();
        rect.height += more;
        widget.setRect(rect);
    };
    stretch(part);
    if (Widget* const frame = findChild("frame"))
        stretch(*frame);
    for (Widget* const child : getChildren())
        if (const ofRectangle& rect = child->getRect(); rect.y >= end)
            child->setPositionXY(rect.x, rect.y + more);
    setHeight(getRect().height + more);
}

// Null and dialogs of other kinds give Open, the same as a box without an answer yet.
int getAnswer(const Dialog* dialog)
{
    const auto* const box = dynamic_cast<const JMessageBox*>(dialog);
    return box ? box->getResult() : JMessageBox::Open;
}
