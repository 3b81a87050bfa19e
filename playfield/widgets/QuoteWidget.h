#pragma once

#include "ui/Widget.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/text/TextTable.h"

#include <string>
#include <vector>

class Label;
struct ReactionMessage;

// "Quote": what somebody has to say about a reaction or its results, in the children "quote_text" and "quote_author".
// The two stand in the middle of "quote_container", fade in one after the other and sway a little.
class QuoteWidget : public Widget
{
public:
    using Widget::Widget;

    void setup(const ReactionMessage& reaction, const std::vector<std::string>& resultNames);
    void refresh();    // says something else
    void fit();        // in a smaller font when it is too long
    void measure();
    void place();

    void update(double elapsedMs) override;

private:
    void place(Label& label, float y, double delay);

    float textWidth = 0, totalHeight = 0, authorWidth = 0;
    std::vector<std::string> fallbackKeys;
    std::vector<std::string> keys;
    Label* quoteLabel = nullptr;    // children
    Label* authorLabel = nullptr;
    TextEntry entry;
    EffectorGroup animations;
};
