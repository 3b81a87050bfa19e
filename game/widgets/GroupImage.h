#pragma once

#include "media/ImageManager.h"
#include "ui/widgets/JButton.h"

// "GroupImage": the button of a group of elements, with a badge that counts the discoveries in it that the player has
// not looked at yet. <GroupImage group="Fire" show_badge="0" show_halo="1"/>
//
// A picture that is higher than wide has room for the group's name below its disc.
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

    // In the picture's own units
    struct NamePlace
    {
        ofPoint middle;
        float width;    // at most
        float fontSize;
    };
    NamePlace namePlace = {{120, 262}, 236, 38};
    float badgeMiddle = 0.84f;    // above a name: where on the disc the badge stands, from 0 at its left to 1

private:
    struct PicturePlace
    {
        ofRectangle rect;    // in the bounds
        ofPoint scale;
    };
    PicturePlace getPicturePlace() const;
    bool hasNameBelow() const;
    void drawHalo() const;
    void drawName() const;

    std::string groupName;
    JImage* badge;    // a child
    HeldImage halo;
    uint32_t groupColor = 0xFFFFFFFF;
};
