#include "ui/widgets/RectWidget.h"

#include "framework/Graphics.h"

void RectWidget::drawContent()
{
    ofSetColor(255, 255, 255);    // tinted by the widget's colour like all it draws
    drawScaledRect(0, 0, getBounds().width, getBounds().height);
}
