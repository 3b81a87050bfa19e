#pragma once

#include "ui/widgets/JButton.h"

#include <string>
#include <vector>

class GalleryWidget;

// "GalleryControl": turns the pages of a gallery. A button on each side and, between them, a dot for each item; of its
// two pictures "on" and "off" the first shows for the item in the middle.
// <GalleryControl scroll="../gallery" prev="prev.xml" dot="dot.xml" next="next.xml" offset="6"/>
class GalleryControl : public Widget, public JButtonDelegate
{
public:
    explicit GalleryControl(const std::string& name = "") : Widget(name) {}

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    void setButtonDelegate(JButtonDelegate*, bool) override {}    // its buttons answer to nobody else
    void buttonClicked(JButton* button) override;

private:
    void buildRow();
    void removeRow();
    template <class T> T* makePart(const std::string& partName, const std::string& file);
    void showSelected(int index);

    std::string galleryPath;    // from here
    std::string previousFile, dotFile, nextFile;
    float gap = 0;

    WidgetPointer<GalleryWidget> gallery;
    std::vector<Widget*> row;    // children: the two buttons with the dots between them
    int selected = -1;
};
