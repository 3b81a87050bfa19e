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
    if (screenAlign == 0 || !font)
        return Label::drawContent();

    setText(false, Device::instance()->getVersion());
    const ofRectangle screen = ScreenMetrics::instance().getWindowRect();
    const float width = font->stringWidth(text), height = font->textHeight(text);
    const float margin = 5;
    const bool isRight = (screenAlign & AlignHorizontal) == AlignRight;
    const bool isTop = (screenAlign & AlignVertical) == AlignTop;
    const ofRectangle place = {isRight ? screen.x + screen.width - width - margin : screen.x + margin,
                               isTop ? screen.y : screen.y + screen.height - height, width, height};
    layoutMarkupText(font, place, runs, text, false, textColor, lineHeight, AlignLeft | AlignTop | AlignWhole);
    drawMarkupRuns(lineHeight, font, getDrawColor(), runs);
}
