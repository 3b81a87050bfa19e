#pragma once

#include "ui/widgets/Label.h"

class EditWidget;

// Decides what may be typed and hears what was.
class EditListener
{
public:
    virtual ~EditListener() = default;
    virtual bool isCharAllowed(int character) = 0;
    virtual int maxLength() = 0;
    virtual void onTextChanged(EditWidget* edit) {}
    virtual void onEnter(EditWidget* edit) {}

    LinkAnchor linkAnchor;
};

// "EditWidget": one line to type in, with selection and clipboard. Its own listener allows 12 printable characters.
class EditWidget : public Label, public EditListener
{
public:
    using Label::Label;

    bool isCharAllowed(int character) override;
    int maxLength() override;

    void setText(bool isKey, const std::string& text) override;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void drawContent() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void keyPressed(int key) override;
    void keyReleased(int key) override;
    void update(double elapsedMs) override;

    Link<EditListener> listener;    // none: the widget itself
    bool focused = false;           // takes keys

private:
    EditListener& getListener() { return listener ? *listener : *this; }

    // A key that is held, and when it acts again.
    struct HeldKey
    {
        int key = 0;
        double timeLeft = 0;
        void press(int pressed);
        bool repeats(double elapsedMs);
    };

    int getLength() const;    // in characters, like all positions
    size_t getOffset(int position) const;
    std::string getPart(int start, int end) const;
    float getWidth(int end) const;    // of the text up to there
    int findPosition(const ofPoint& point) const;

    void setCursor(int position, bool select);
    void moveCursor(int key);
    void insert(const std::string& characters);
    void type(int key);
    void erase();
    void replace(int start, int end, const std::string& characters);
    void copy() const;
    void paste();

    int cursor = 0;
    int anchor = 0;    // the other end of the selection
    HeldKey movingKey, erasingKey, typingKey;
    bool shiftDown = false;
    bool selecting = false;    // with the pointer
    double blinkClock = 0;
    uint32_t selectedTextColor = 0xFFFFFFFF;
    uint32_t selectionColor = 0xC0000000;
    uint32_t cursorColor = 0xFF000000;
    std::string defaultText = "USER_DEF_NAME";
};
