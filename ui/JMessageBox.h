#pragma once

#include "ui/Dialog.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/BkgImage.h"
#include "ui/widgets/JButton.h"

#include <map>

class Label;
class MessageBoxPool;
class PriceTag;

// The game's message box: a text, a price, up to three buttons and a close button over a darkened screen. One whose
// layout has a "frame" is as high as its text needs. Ask showMessageBox (ui/Screens.h) for one; read getAnswer in
// DialogDelegate::dialogClosed.
class JMessageBox : public Dialog, public JButtonDelegate
{
public:
    enum Result
    {
        Open = 0,
        LeftButton = 1,
        MiddleButton = 2,
        RightButton = 3,
        Closed = 4
    };
    enum Field
    {
        Message = 0,
        LeftText = 1,
        MiddleText = 2,
        RightText = 3
    };

    explicit JMessageBox(const std::string& layoutFile = "");    // "": "message_box/message_box.xml"
    ~JMessageBox() override;

    void setField(int field, const std::string& text);    // a text key, or the text itself
    // One caption makes a box with a middle button, two make one with a left and a right button. "" keeps the former
    // text.
    void setTexts(const std::string& message, const std::string& first, const std::string& second);
    void setPrice(const std::string& text, const std::string& icon = "");    // "": no price; icon "": the usual one
    const std::string& getPrice() const { return priceText; }
    int getResult() const { return result; }

    void willAppear() override;
    void didDisappear() override;
    void layoutChildren() override;
    void close() override;
    void finishClose() override;
    void onClose() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;

    int buttonCount = 0;    // 1: the middle one; 2: left and right; 3: all; else as the layout shows them

protected:
    void fitPart(Widget& part, float height);    // the box and its "frame" grow or shrink as the part does

    int result = Open;
    Widget* messageField = nullptr;    // children of the layout, null when it has none of that name
    Label* messageLabel = nullptr;
    PriceTag* priceTag = nullptr;
    Label* leftText = nullptr;
    Label* middleText = nullptr;
    Label* rightText = nullptr;
    JButton* leftButton = nullptr;
    JButton* middleButton = nullptr;
    JButton* rightButton = nullptr;
    JButton* closeButton = nullptr;
    std::map<int, std::string> fields;

private:
    friend class MessageBoxPool;
    void findParts();
    void findPriceTag();
    void showShade();
    void coverScreen();
    void fadeShade(float from, float to, float seconds);
    void showButtons();
    void fitButton(JButton& button, int stepsFromMiddle);
    void layoutPrice();
    void centreMessage();

    std::string priceText;
    std::string priceIcon;
    BkgImage shade;
    EffectorGroup shadeEffectors;
    MessageBoxPool* pool = nullptr;    // that gets the box back; null for a box made by hand
    std::string layoutFile;
};

// The result of a message box; Open for a dialog of another kind.
int getAnswer(const Dialog* dialog);
