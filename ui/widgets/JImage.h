#pragma once

#include "media/ImageManager.h"
#include "ui/Widget.h"
#include "ui/widgets/Flip.h"

// "Image": a picture or a part of one. Without a size in the layout it takes the picture's.
class JImage : public Widget, public Flip
{
public:
    enum ContentMode
    {
        Stretch,
        AspectFill,
        AspectFit
    };

    explicit JImage(const std::string& name = "");

    virtual void setImage(ScalingImage* image);    // stays the image manager's; null: none
    virtual ScalingImage* getImage() const;
    void clearImage();                             // keeps the size
    void showOwnImage();                           // that of its path again, after one that was set
    void fitToImage(bool force);                   // takes its size where the layout gave none
    void setImagePath(const std::string& path);    // shows another picture at once; "": none
    void setImageRef(const ImageRegion& region);
    const ImageRegion& getImageRef() const { return region; }

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void drawContent() override;
    bool fitToChildren(bool visibleOnly) override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;

    std::string imagePath;    // got from the image manager while on screen; "": only from code
    int priority = 0;         // in loading ahead
    ContentMode contentMode = Stretch;

protected:
    void takeImageSize();    // from now on, when the layout gave none
    void readFlip(const TiXmlElement* element);
    ofRectangle findPlace(float width, float height) const;    // of a picture of that size, by the content mode

    bool autoSize = false;
    ImageRegion region;

private:
    HeldImage heldImage;
};

// Of the image with that name somewhere below; nothing when there is none.
void setChildImage(Widget& parent, std::string_view name, const std::string& path);
