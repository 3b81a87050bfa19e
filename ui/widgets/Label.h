#pragma once

#include "media/MarkupText.h"
#include "ui/Widget.h"

class ScalingFont;

// "Text": wraps a text to its width and grows to its height. The text is a key in the current language, or plain.
// <Text text="MENU_PLAY" font="menu" lineHeight="24" align="C" color="FFFFF6E0" width="200"/>
class Label : public Widget
{
public:
    explicit Label(const std::string& name = "");

    virtual void setText(bool isKey, const std::string& text);
    uint32_t getTextColor() const;
    void formatText(float width);    // 0: the label's own
    void setFont(const std::string& fontName);
    ScalingFont* getFont() const;    // null when there is none of that name: nothing is drawn
    const std::string& getText() const { return text; }
    bool isKey() const { return textIsKey; }

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void drawContent() override;
    bool fitToChildren(bool visibleOnly) override;
    void layoutChildren() override;
    void setColor(uint32_t argb) override;    // of the text

    int alignment;            // see ui/Alignment.h
    int lineHeight = 0;       // also the size of the font; 0: its own
    bool noFormat = false;    // in one line
    bool emptyIfMissing = false;

protected:
    uint32_t getDrawColor() const;    // fades with the widget
    void forgetFormat();              // the text is translated, wrapped and placed anew when it is needed

    std::string fontName;
    std::string text;
    bool textIsKey = false;
    uint32_t textColor = 0xFFFFFFFF;
    std::string displayText;    // translated and wrapped
    ofRectangle textSize;
    std::vector<TextRun> runs;    // displayText in its place

private:
    void formatToSize();
    bool hasFittedHeight() const;
    void forgetFittedSize();    // that of the former text

    float fittedWidth = 0;    // those that it took from its text
    float fittedHeight = 0;
    bool isFormatted = false;
    bool isPlaced = false;
};

// Of the label with that name somewhere below; nothing when there is none.
void setChildText(Widget& parent, std::string_view name, bool isKey, const std::string& text);
