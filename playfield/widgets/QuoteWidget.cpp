/*
 * Picks a quote for a reaction and lays it out with its author. setup() stores the keys and calls
 * refresh(), which can be called again for another draw from the same keys. From there fit()
 * chooses the font with the help of measure(), whose sizes place() uses to centre both labels and
 * start their animations. update() has to run for the labels to fade in, as place() leaves them
 * transparent.
 */
#include "playfield/widgets/QuoteWidget.h"

#include "game/ReactionMessage.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/text/TextTable.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <numeric>

// What is said about the pair of sources comes before what is said about a result. The sources of an undone reaction
// are what it had given, and nobody has a word for them together.
static std::vector<std::string> getPairKeys(const ReactionMessage& reaction)
{
    if (reaction.sources.empty() || reaction.isUndo)
        return {};
    // The name is doubled so that the key has the form of a pair: "Lava" alone looks for
    // "LavaLava".
    if (reaction.sources.size() == 1)    // an element met itself
        return {reaction.sources[0] + reaction.sources[0]};
    // The names are joined in the order in which they stand in the reaction.
    return {std::accumulate(reaction.sources.begin(), reaction.sources.end(), std::string())};
}

void QuoteWidget::setup(const ReactionMessage& reaction, const std::vector<std::string>& resultNames)
{
    keys = getPairKeys(reaction);
    fallbackKeys = resultNames;
    refresh();
}

void QuoteWidget::refresh()
{
    const TextTable* texts = getTextTable();
    quoteLabel = findChildOf<Label>("quote_text");
    authorLabel = findChildOf<Label>("quote_author");
    // fit(), measure() and place() use both labels unchecked, so they rely on this test.
    if (!texts || !quoteLabel || !authorLabel)
        return;

    entry = pickRandomText(keys, *texts);
    // An empty key means that the pair had no text, so the results get their turn.
    if (entry.key.empty())
        entry = pickRandomText(fallbackKeys, *texts);
    fit();
    place();
}

void QuoteWidget::fit()
{
    quoteLabel->setFont("medium");
    measure();
    const Widget* container = findChild("quote_container", true);
    // Sizes depend on the font, so they are measured again after the change. The second font is
    // kept even if the text is still too tall.
    if (container && container->getRect().height < totalHeight)
    {
        quoteLabel->setFont("font");
        measure();
    }
}

void QuoteWidget::measure()
{
    const auto show = [](Label& label, const std::string& text)
    {
        label.setText(false, text);
        // Starting from the original rectangle keeps the size and place of the previous quote out
        // of the new measurement.
        label.setRect(label.getOriginalRect());
        label.fitToChildren(false);
    };
    show(*quoteLabel, entry.text);
    show(*authorLabel, entry.extra);

    const ofRectangle quote = quoteLabel->getRect(), author = authorLabel->getRect();
    authorLabel->setPositionXY(author.x, authorLabel->getOriginalRect().y + quote.height);
    textWidth = quote.width;
    authorWidth = author.width;
    // Half the author's height is the gap between the two: a quote of 60 and an author of 20 make
    // 90.
    totalHeight = quote.height + author.height * 1.5f;
}

void QuoteWidget::place()
{
    // Effectors of the previous quote would go on moving the same labels.
    animations.clear();
    const float quoteHeight = quoteLabel->getRect().height, authorHeight = authorLabel->getRect().height;
    float quoteY = quoteLabel->getRect().y, authorY = authorLabel->getRect().y;
    if (const Widget* container = findChild("quote_container", true))
    {
        // In a container 150 high a total of 90 starts at 30; with a quote of 60 and an author of
        // 20, the author stands at 30 + 60 + 10 = 100 and ends at 120, leaving 30 below as well.
        quoteY = (container->getRect().height - totalHeight) / 2;
        authorY = quoteY + quoteHeight + authorHeight / 2;
    }
    place(*quoteLabel, quoteY, 500);
    place(*authorLabel, authorY, 600);
}

void QuoteWidget::place(Label& label, float y, double delay)
{
    const ofRectangle rect = label.getRect();
    const float width = std::max(textWidth, authorWidth);
    // Both labels get the greater width and keep their own centre: x 50 and width 100 become x 20
    // and width 160.
    label.setRect({rect.x + (rect.width - width) / 2, y, width, rect.height});

    auto appear = std::make_unique<EffectorWidgetAlpha>(&label, 0, 0.5f, 0, 1);
    appear->delay = delay;
    appear->modifier = easeSinDiminish;
    animations.addEffector(std::move(appear));
    animations.addEffector(
        std::make_unique<EffectorWidgetMoveSin>(&label, ofPoint{0.15f, 0}, ofPoint{-15, 0}, ofPoint()));
    // The fade waits for its delay, so the label must be invisible until then.
    label.setAlpha(0);
}

void QuoteWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    animations.update(elapsedMs);
}
