/*
 * Builds the short flash of a reaction from additive pictures: one burst for the container behind
 * the tiles, six sparks for the one before them. Effectors attached at creation do all the
 * growing, flying and fading, so nothing here needs to be updated later.
 */
#include "minigames/directmatch/ReactionLight.h"

#include "core/Random.h"
#include "framework/Graphics.h"
#include "media/ImageManager.h"
#include "media/graphic/Effectors.h"

#include <cmath>

namespace qv_directmatch
{

using graphic::AlphaEffector, graphic::GraphicsContainer, graphic::MoveEffector, graphic::ScaleEffector;
namespace modifiers = graphic::modifiers;

namespace
{

constexpr int goesWhenDone = 0;    // key of the property

// A picture that adds its light to what lies below.
class Light : public graphic::RenderedImage
{
public:
    // The base takes the bare picture before the holder is moved into the member; the member then
    // keeps the picture for as long as the light exists.
    explicit Light(HeldImage held) : RenderedImage(held.get()), image(std::move(held)) { set(goesWhenDone, ""); }
    void drawSelf() override
    {
        ofEnableAdditiveBlending();
        RenderedImage::drawSelf();
        // Pictures drawn afterwards expect ordinary blending.
        ofEnableAlphaBlending();
    }

private:
    HeldImage image;
};

}

void addReactionLight(GraphicsContainer& behind, GraphicsContainer& before, const ofPoint& place)
{
    constexpr float burstWidth = 208, sparkWidth = 16;    // units of the field
    constexpr float grown = 0.2f, gone = 0.4f;

    if (HeldImage image = holdImage("match/burst.png"))
    {
        // The width must be read before the image is moved away. A picture 416 wide gets a scale
        // of 208 / 416 = 0.5.
        const float scale = burstWidth / image->getWidth();
        auto* burst = new Light(std::move(image));
        burst->setPosition(place);
        burst->addEffector(new ScaleEffector(0, grown, false, scale / 2, scale, 2, modifiers::SinDiminish));
        burst->addEffector(new AlphaEffector(grown, gone, false, 255, 0));
        behind.add(burst);
    }

    constexpr int sparks = 6;
    const float turn = randomFloat() * 2 * pi;
    for (int i = 0; i < sparks; ++i)
    {
        HeldImage image = holdImage("effects/spark.png");
        // Without its picture there are no sparks, but a burst added above stays.
        if (!image)
            return;
        const float scale = sparkWidth / image->getWidth() * randomFloat(0.6f, 1.3f);
        // Sparks are 60 degrees apart, and each strays by up to 0.3 of that, or 18 degrees, so
        // neighbours keep at least 24 degrees between them.
        const float angle = turn + (i + randomFloat(-0.3f, 0.3f)) * 2 * pi / sparks;
        const ofPoint direction = {std::cos(angle), std::sin(angle)};
        const ofPoint from = place + direction * 18, to = place + direction * randomFloat(46, 66);
        auto* spark = new Light(std::move(image));
        spark->addEffector(new MoveEffector(0, gone, false, from.x, from.y, to.x, to.y, modifiers::SinDiminish));
        spark->addEffector(new ScaleEffector(grown, gone + grown, false, scale, scale / 4, 2));
        spark->addEffector(new AlphaEffector(grown, gone + grown, false, 255, 0));
        spark->setScale(scale);
        before.add(spark);
    }
}

}
