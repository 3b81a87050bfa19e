#pragma once

#include "core/Published.h"
#include "framework/ScalingImage.h"

#include <condition_variable>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

struct ImageOptions
{
    bool keepPixels = false;    // an image that is cached without them is decoded again
    // The name is a full path, outside the resolution folders, and may be a file of the player's.
    bool exactPath = false;
    bool fromSaveFolder = false;    // the name lies below the save folder; released by its full path
    int resolutionIndex = 0;        // first folder to look in
};

struct ResolutionFolder
{
    std::string name;
    float scale = 1;
};

// All pictures of the game, shared and counted. Any thread may ask, and waits for no picture but the one it asked for.
class ImageManager
{
public:
    void setResolutions(std::vector<ResolutionFolder> folders, bool shrinkImages);    // before the first picture
    const std::vector<ResolutionFolder>& getResolutions() const;

    bool hasImage(const std::string& name) const;    // in one of the resolution folders
    // Loaded on demand, one more reference; null for "" or a failure.
    ScalingImage* getImage(const std::string& name, const ImageOptions& options = {});
    void releaseImage(const std::string& name, bool exactPath = false);
    void preload(const std::string& name);    // decodes into the cache without a reference
    bool reserve(const std::string& name);    // whether it is there, or known to be missing; it stays until it is got

    // Images without references stay for the next time while all together take no more bytes than this, those used
    // last the longest. 0 at start: an image goes with its last reference.
    void setBudget(size_t bytes);
    void dropSurplus();    // nobody waits any more for what was preloaded or reserved

    void setUnloadingEnabled(bool enabled);    // on at start: an image may go after its last reference
    void purgeUnused();                        // images without references, preloaded ones too

private:
    struct Entry
    {
        std::unique_ptr<ScalingImage> image;    // null: being decoded, or known to be missing
        int references = 0;
        bool decoding = false;
        bool isReserved = false;
        size_t memory = 0;
        uint64_t lastUse = 0;

        bool isUnused() const { return references == 0 && !decoding; }
    };
    using Images = std::unordered_map<std::string, Entry>;

    Entry* load(std::unique_lock<std::mutex>& lock, const std::string& name, const ImageOptions& options);
    bool decode(ScalingImage& image, const std::string& name, const ImageOptions& options) const;
    void keepWithinBudget();
    void erase(Images& table, Images::iterator entry);

    std::vector<ResolutionFolder> resolutions;
    bool shrinking = false;

    std::mutex mutex;
    std::condition_variable decoded;
    Images images, exactImages;
    bool unloading = true;
    size_t budget = 0, memory = 0;
    uint64_t uses = 0;
    Published<ImageManager> published{this};
};

// A picture of the application's manager that is released with its holder.
struct ImageReleaser
{
    std::string name;
    void operator()(ScalingImage* image) const;
};
using HeldImage = std::unique_ptr<ScalingImage, ImageReleaser>;
HeldImage holdImage(const std::string& name);    // null when there is no such picture

inline ImageManager* getImageManager()
{
    return Published<ImageManager>::get();
}
