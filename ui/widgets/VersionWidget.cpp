/*
 * Draws the version against the window instead of the label's own place once an alignment is
 * given.
 */
#include "ui/widgets/VersionWidget.h"

#include "core/Device.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "ui/Alignment.h"

void VersionWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Label::loadFromXml(basePath, element);
    if (element && element->Attribute("screen_align"))
        screenAlign = parseAlignment(element->Attribute("screen_align"));
}

void VersionWidget::drawContent()
{
    ScalingFont* font = getFont();
    // Without an alignment or a font it behaves as a plain label.
    if (screenAlign == 0 || !font)
        return Label::drawContent();

    setText(false, Device::instance()->getVersion());
    const ofRectangle screen = ScreenMetrics::instance().getWindowRect();
    const float margin = 5;
    const ofRectangle place = {screen.x + margin, screen.y, screen.width - 2 * margin, screen.height};
    // Whatever isn't right goes left, and whatever isn't top goes to the bottom, so centring isn't
    // offered.
    const int across = (screenAlign & AlignHorizontal) == AlignRight ? AlignRight : AlignLeft;
    const int down = (screenAlign & AlignVertical) == AlignTop ? AlignTop : AlignBottom;
    // Fills the runs that the next call draws.
    layoutMarkupText(font, place, runs, text, false, textColor, lineHeight, across | down | AlignWhole);
    drawMarkupRuns(lineHeight, font, getDrawColor(), runs);
}
