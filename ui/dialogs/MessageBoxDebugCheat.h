#pragma once

#include "ui/JMessageBox.h"

// For developers: all settings with their values, to be dragged up and down. Secret ones are masked.
class MessageBoxDebugCheat : public JMessageBox
{
public:
    MessageBoxDebugCheat();
    static std::string describeSetting(const std::string& key);    // "key = value"

    void willAppear() override;
    void drawContent() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void update(double elapsedMs) override;

private:
    std::vector<std::string> keys;
    ofPoint scroll;
    ofPoint drag;    // of the hand that is dragging now
    ofPoint velocity;
    ofPoint pressPoint;
    ofPoint lastPoint;
    bool dragging = false;
};
