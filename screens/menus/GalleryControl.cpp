/*
 * Builds a row of a back button, dots and a forward button for a gallery found by its path, and
 * keeps the two in step. Clicks go to the gallery's scrollPrev() and scrollNext(); the way back is
 * update(), which compares the gallery's selected index with the last one shown and relights the
 * dots when they differ. The row is built anew at each willAppear() that finds the gallery, so the
 * number of dots is that of the items at that moment.
 */
#include "screens/menus/GalleryControl.h"

#include "core/DataPath.h"
#include "core/Xml.h"
#include "screens/menus/GalleryWidget.h"
#include "ui/WidgetTree.h"

#include <utility>

void GalleryControl::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    galleryPath = getXmlAttribute(element, "scroll");
    previousFile = resolveDataPath(basePath, getXmlAttribute(element, "prev"));
    dotFile = resolveDataPath(basePath, getXmlAttribute(element, "dot"));
    nextFile = resolveDataPath(basePath, getXmlAttribute(element, "next"));
    gap = getXmlAttributeFloat(element, "offset");
}

void GalleryControl::willAppear()
{
    Widget::willAppear();
    removeRow();
    gallery = dynamic_cast<GalleryWidget*>(findWidgetByPath(splitWidgetPath(galleryPath), this));
    setVisible(gallery.get() != nullptr);
    if (!gallery)
        return;

    buildRow();
    if (const Widget* parent = getParent())
    {
        fitToChildren(false);
        // Centred across the parent, at the height the layout gave: a row 160 wide in a parent of
        // 1366 starts at 603.
        setPositionXY((parent->getBounds().width - getBounds().width) / 2, getRect().y);
    }
    showSelected(gallery->getSelectedIndex());
}

void GalleryControl::removeRow()
{
    // Emptying row first leaves no pointers in it to widgets that are being removed.
    for (Widget* part : std::exchange(row, {}))
        removeChild(part);
}

template <class T> T* GalleryControl::makePart(const std::string& partName, const std::string& file)
{
    auto part = std::make_unique<T>();
    part->setXmlFile(file);
    part->willAppear();
    part->didAppear();
    part->setName(partName);
    // The pointer is noted before the move, which leaves part empty.
    row.push_back(part.get());
    return adopt(std::move(part), 0);
}

void GalleryControl::buildRow()
{
    auto* const previous = makePart<JButton>("prev", previousFile);
    previous->delegate = this;
    previous->setPositionXY(0, 0);
    const float height = previous->getBounds().height;
    float x = previous->getBounds().width + gap;

    for (int i = 0; i < gallery->getItemCount(); ++i)
    {
        Widget* const dot = makePart<Widget>("dot_" + std::to_string(i), dotFile);
        dot->setPositionXY(x, (height - dot->getBounds().height) / 2);
        x += dot->getBounds().width + gap;
    }

    auto* const next = makePart<JButton>("next", nextFile);
    next->delegate = this;
    next->setPositionXY(x, 0);
}

void GalleryControl::showSelected(int index)
{
    selected = index;
    // The first and last entries are the buttons, so the dot of item i stands at i + 1.
    for (int i = 1; i + 1 < static_cast<int>(row.size()); ++i)
    {
        const bool isSelected = i - 1 == index;
        row[i]->setChildVisible("on", isSelected);
        row[i]->setChildVisible("off", !isSelected);
    }
}

void GalleryControl::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (gallery && gallery->getSelectedIndex() != selected)
        showSelected(gallery->getSelectedIndex());
}

void GalleryControl::buttonClicked(JButton* button)
{
    if (!gallery)
        return;
    if (button->getName() == "prev")
        gallery->scrollPrev();
    else if (button->getName() == "next")
        gallery->scrollNext();
}
