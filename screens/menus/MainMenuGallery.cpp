/*
 * Draws a field of drifting, twinkling stars for the gallery. Appearing scatters them at random
 * over an area wider than the screen, update turns their phases in coarse steps, and drawContent
 * works out place and brightness from phase, depth and scroll. Stars refer to their pictures by
 * index, so they stay valid while the pictures are unloaded and are skipped until these are back.
 */
#include "screens/menus/MainMenuGallery.h"

#include "core/Random.h"
#include "framework/Graphics.h"
#include "media/ImageLoaderThread.h"
#include "ui/DialogManager.h"

#include <algorithm>
#include <cmath>

static constexpr int starCount = 150;
static constexpr double starStepMs = 45;    // nobody sees more, and each step draws the whole sky again

static std::string getStarPath(size_t number)
{
    return "play_menu/star_0" + std::to_string(number + 1) + ".png";
}

// An asynchronous call only requests the pictures and leaves the slots empty. A call with false is
// what fills them.
void MainMenuGallery::loadResources(bool asynchronous)
{
    for (size_t i = 0; i < images.size(); ++i)
    {
        if (asynchronous)
            preloadImage(getStarPath(i));
        else
            images[i] = holdImage(getStarPath(i));
    }
}

void MainMenuGallery::unloadResources()
{
    images = {};
}

// A count of 5 gives 1 to 4. Counts below 2 come back unchanged, as they leave no range to choose
// from.
int MainMenuGallery::chooseRandomPlace(int count) const
{
    return count < 2 ? count : 1 + randomIndex(count - 1);
}

void MainMenuGallery::willAppear()
{
    GalleryWidget::willAppear();
    scatterStars();
}

void MainMenuGallery::scatterStars()
{
    stars.clear();
    // With a width of 1000 and a maximum scroll of 3000 the stars spread over 5000. Drawing takes
    // off half a width, so at scroll 0 they lie from -500 to 4500.
    const int width = 2 * getBounds().width + getMaximumScroll();
    const int height = getBounds().height;
    if (width < 1 || height < 1)
        return;

    const auto anyAngle = [] { return randomIndex(1001) / 1000.0f * 2 * pi; };
    for (int i = 0; i < starCount; ++i)
    {
        const uint32_t alpha = 64 + randomIndex(192);
        const uint32_t tint = (192 + randomIndex(64)) << 16 | (192 + randomIndex(64)) << 8 | (192 + randomIndex(64));
        stars.push_back({.x = static_cast<float>(randomIndex(width)),
                         .y = static_cast<float>(randomIndex(height)),
                         .depth = randomIndex(9),
                         .phase = anyAngle(),
                         .secondPhase = anyAngle(),
                         .radius = randomIndex(1001) / 40.0f,
                         .size = (10 + randomIndex(10)) / 10.0f,
                         .image = randomIndex(static_cast<int>(images.size())),
                         .color = alpha << 24 | tint});
    }
}

void MainMenuGallery::update(double elapsedMs)
{
    GalleryWidget::update(elapsedMs);
    if (getDialogManager()->isIdle())    // behind a dialog the sky rests
        sinceStarsMoved += elapsedMs;
    if (sinceStarsMoved < starStepMs)
        return;
    // The whole time gathered is used up, so a slow frame makes one larger step and the speed
    // stays the same. 45 ms turn a phase by 0.0225 radians.
    for (Star& star : stars)
    {
        star.phase += sinceStarsMoved / 2000;
        star.secondPhase += sinceStarsMoved / 2000;
    }
    sinceStarsMoved = 0;
}

// The sky is as wide as the screen and stays where it is, wherever the gallery stands.
void MainMenuGallery::drawContent()
{
    ofPopScissor();
    const float width = getBounds().width;
    const Affine2D fromScreen = getGlobalTransform().invert();
    for (const Star& star : stars)
    {
        // A scroll of 900 shifts a star of depth 0 by 900 and one of depth 8 by 100. As both
        // phases grow equally fast, the products of sine and cosine trace a circle of half the
        // radius, once in about 6.3 seconds.
        const float x = getScroll() / (star.depth + 1) + star.x - width / 2 +
                        std::cos(star.phase) * std::cos(star.secondPhase) * star.radius;
        const float y = star.y + std::cos(star.phase) * std::sin(star.secondPhase) * star.radius;
        // The light is above zero for half of each turn, so a star goes out for about 0.8 seconds
        // at a time.
        const float light = std::cos(8 * star.phase);
        const ScalingImage* const image = images[star.image].get();
        if (!image || light <= 0 || x < -32 || x > width + 32)
            continue;

        const ofPoint place = fromScreen.transformPoint({x, y});
        const uint32_t alpha = (star.color >> 24) * light;
        ofSetHexColor(alpha << 24 | (star.color & 0xFFFFFF));
        image->draw(place.x, place.y, image->getWidth() * star.size, image->getHeight() * star.size);
    }
}
