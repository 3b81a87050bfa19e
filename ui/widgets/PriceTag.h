#pragma once

#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

// "PriceTag": a price with the icon of its currency in front, above all else that the layout puts into it.
// <PriceTag font="counter" color="FFFFF6E0" align="C" space="4" price_icon="/shop/lightning.png"/>
class PriceTag : public Widget
{
public:
    explicit PriceTag(const std::string& name = "");

    virtual void setText(bool isKey, const std::string& text);
    void setIconImage(const std::string& path);    // "": the usual one
    bool hasText() const { return !label->getText().empty(); }

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    bool fitToChildren(bool visibleOnly) override;
    void layoutChildren() override;

private:
    JImage* icon;    // children
    Label* label;
    int alignment;
    float space = 0;    // between icon and text
    bool resourcesLoaded = false;
};
