#pragma once

#include "ui/widgets/JButton.h"

#include <string>
#include <vector>

// "SocialCheck": switches one network on and off for what is shared. Its states are "ON" and "OFF"; it begins with "ON"
// where the player is logged in, and is hidden where there is no such service.
// <SocialCheck social_id="twitter" image="off.png"><State name="ON" image="on.png"/></SocialCheck>
class SocialCheck : public JButton
{
public:
    using JButton::JButton;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    const std::string& getNetwork() const { return network; }
    bool isOn() const { return getState() == "ON"; }
    void switchOn(bool on) { setState(on ? "ON" : "OFF"); }

protected:
    void performClick() override;

private:
    std::string network;
};

// "SocialSelector": the SocialChecks in it that can be used, side by side in its middle.
class SocialSelector : public Widget
{
public:
    using Widget::Widget;
    void willAppear() override;
    void choose(const std::string& network);    // besides those the player is logged in to; "": all
    std::vector<std::string> getChosen() const;

private:
    std::vector<SocialCheck*> findChecks() const;
};
