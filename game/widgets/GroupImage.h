#pragma once

#include "media/ImageManager.h"
#include "ui/widgets/JButton.h"

// "GroupImage": the button of a group of elements, with a badge that counts the discoveries in it that the player has
// not looked at yet. <GroupImage group="Fire" show_badge="0" show_halo="1"/>
class GroupImage : public JButton
{
public:
    explicit GroupImage(const std::string& group = "", const std::string& widgetName = "");

    void setGroupName(const std::string& name);
    const std::string& getGroupName() const { return groupName; }
    void copyFrom(const GroupImage& other);    // its group, place and looks

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void drawContent() override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void layoutChildren() override;
    void onChildResized() override {}    // the badge follows the picture
    void update(double elapsedMs) override;

    bool showBadge = true;
    bool showHalo = false;    // in portrait playfields, while it is drawn near its full size

private:
    void drawHalo() const;

    std::string groupName;
    JImage* badge;    // a child
    HeldImage halo;
    uint32_t groupColor = 0xFFFFFFFF;
};
