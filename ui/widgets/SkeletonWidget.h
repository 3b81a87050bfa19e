/*
 * Declares a widget that keeps its settings for good but its skeleton only while loaded.
 */
#pragma once

#include "media/SkeletonAnimation.h"
#include "ui/Widget.h"
#include "ui/widgets/Flip.h"

// "SkeletonWidget": a figure that moves by its bones. <SkeletonWidget file="hand.xml" animation="idle" loop="1"/>
class SkeletonWidget : public Widget, public Flip
{
public:
    using Widget::Widget;

    // Does nothing either when the widget is null or has no skeleton loaded.
    static void playAnimation(const std::string& name, SkeletonWidget* widget, bool loop);    // nothing for ""

    void setFlip(bool x, bool y) override;
    // Both single flips go through setFlip(), so that a loaded skeleton follows and the other axis
    // keeps its value.
    void setFlipX(bool flip) override { setFlip(flip, flipY); }
    void setFlipY(bool flip) override { setFlip(flipX, flip); }
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void drawContent() override;
    void update(double elapsedMs) override;

private:
    // Null before loading, after unloading and after a failed load.
    std::unique_ptr<SkeletonAnimation> skeleton;    // while on screen
    std::string file;
    std::string animation;
    bool loop = false;
};
