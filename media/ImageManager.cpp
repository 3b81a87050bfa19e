/*
 * Finds, decodes, shares and drops the pictures of the game. getImage and preload both go through
 * load, which decodes with the lock open and lets others who want the same picture wait for it.
 * References keep a picture, and so does a reservation until somebody gets it or dropSurplus ends
 * it. Whatever is left over stays while the budget allows and goes in the order of its last use.
 * Pictures with a full path live in a table of their own and go with their last reference, unless
 * unloading is off.
 */
#include "media/ImageManager.h"

#include "core/Device.h"
#include "core/Log.h"
#include "core/Paths.h"

void ImageManager::setResolutions(std::vector<ResolutionFolder> folders, bool shrinkImages)
{
    // No lock is taken here, and decode reads both members with the lock open, so they must be set
    // before any other thread asks for pictures.
    resolutions = std::move(folders);
    shrinking = shrinkImages;
}

const std::vector<ResolutionFolder>& ImageManager::getResolutions() const
{
    return resolutions;
}

bool ImageManager::hasImage(const std::string& name) const
{
    for (size_t i = 0; i < resolutions.size(); ++i)
        if (Device::instance()->fileExists(getImagePath(name, i)))
            return true;
    return false;
}

ScalingImage* ImageManager::getImage(const std::string& name, const ImageOptions& options)
{
    if (name.empty())
        return nullptr;
    if (options.fromSaveFolder)
        return getImage(getSavePath(name), {.keepPixels = options.keepPixels, .exactPath = true});

    std::unique_lock lock(mutex);
    Entry* entry = load(lock, name, options);
    if (!entry)
        return nullptr;
    // Counted before the lock is given up, so nobody can drop the entry between loading and
    // counting. From here the reference keeps it, and the reservation has done its work.
    ++entry->references;
    entry->isReserved = false;
    return entry->image.get();
}

void ImageManager::preload(const std::string& name)
{
    if (name.empty())
        return;
    std::unique_lock lock(mutex);
    load(lock, name, {});
}

bool ImageManager::reserve(const std::string& name)
{
    const std::lock_guard lock(mutex);
    const auto found = images.find(name);
    // An entry without an image that is not being decoded is known to be missing and counts as
    // there, so nobody queues it again.
    if (found == images.end() || found->second.decoding)
        return false;
    found->second.isReserved = found->second.references == 0;
    found->second.lastUse = ++uses;
    return true;
}

void ImageManager::releaseImage(const std::string& name, bool exactPath)
{
    const std::lock_guard lock(mutex);
    Images& table = exactPath ? exactImages : images;
    const auto found = table.find(name);
    // One release too many is ignored, so the count never falls below zero.
    if (found == table.end() || found->second.references == 0)
        return;
    found->second.lastUse = ++uses;
    if (--found->second.references > 0)
        return;
    if (!exactPath)
        keepWithinBudget();
    else if (unloading && !found->second.decoding)
        erase(exactImages, found);    // the next time the file may hold another picture
}

void ImageManager::setBudget(size_t bytes)
{
    const std::lock_guard lock(mutex);
    // Nothing is dropped yet. A smaller budget takes effect at the next load, last release or
    // dropSurplus.
    budget = bytes;
}

void ImageManager::dropSurplus()
{
    const std::lock_guard lock(mutex);
    for (auto& [name, entry] : images)
        entry.isReserved = false;
    keepWithinBudget();
}

void ImageManager::keepWithinBudget()
{
    // With a budget of 1000 and three unused pictures of 400 bytes, the one used longest ago goes
    // and 800 remain. The sum includes the pictures with full paths, but only the others are
    // dropped here, so it may stay above the budget when none of them is free.
    while (memory > budget && unloading)
    {
        auto oldest = images.end();
        // Entries without an image are passed over: they free nothing, and they remember that a
        // picture is missing.
        for (auto entry = images.begin(); entry != images.end(); ++entry)
            if (entry->second.isUnused() && entry->second.image && !entry->second.isReserved &&
                (oldest == images.end() || entry->second.lastUse < oldest->second.lastUse))
                oldest = entry;
        if (oldest == images.end())
            return;
        erase(images, oldest);
    }
}

void ImageManager::erase(Images& table, Images::iterator entry)
{
    memory -= entry->second.memory;
    table.erase(entry);
}

void ImageManager::setUnloadingEnabled(bool enabled)
{
    const std::lock_guard lock(mutex);
    unloading = enabled;
}

void ImageManager::purgeUnused()
{
    const std::lock_guard lock(mutex);
    for (Images* table : {&images, &exactImages})
        for (auto entry = table->begin(); entry != table->end();)
        {
            // Taken before the erasing, which makes the iterator of this entry invalid but no
            // other.
            const auto next = std::next(entry);
            if (entry->second.isUnused())
                erase(*table, entry);
            entry = next;
        }
}

// The entry of a picture that is there. The lock is open while the picture is decoded; its entry stays meanwhile.
ImageManager::Entry* ImageManager::load(std::unique_lock<std::mutex>& lock, const std::string& name,
                                        const ImageOptions& options)
{
    Images& table = options.exactPath ? exactImages : images;
    auto found = table.find(name);
    while (found != table.end() && found->second.decoding)
    {
        decoded.wait(lock);
        // Looked up again after each wait, as the entry may have been erased meanwhile or be
        // decoded once more.
        found = table.find(name);
    }
    if (found != table.end())
    {
        const ScalingImage* image = found->second.image.get();
        // Neither an image nor a decoding: an earlier search failed, and the folders are not read
        // again.
        if (!image)
            return nullptr;
        if (!options.keepPixels || image->getPixels())
            return &found->second;
    }

    Entry& entry = table[name];
    const bool shown = entry.image != nullptr;    // widgets may hold it, so it is decoded again in its place
    if (!shown)
        entry.image = std::make_unique<ScalingImage>();
    // While this is set, no purge, release or budget erases the entry. Other threads may add
    // entries meanwhile, which leaves references into an unordered_map valid.
    entry.decoding = true;
    lock.unlock();
    const bool succeeded = decode(*entry.image, name, options);
    lock.lock();
    entry.decoding = false;
    decoded.notify_all();

    if (succeeded)
    {
        // A picture decoded again for its pixels gives back its old share first, or it would be
        // counted twice.
        memory -= entry.memory;
        entry.memory = entry.image->getMemory();
        memory += entry.memory;
        // This must come before keepWithinBudget: without it, a preloaded picture could be dropped
        // by its own arrival, at a budget of 0 for sure, and the returned entry would be gone.
        entry.isReserved = entry.references == 0;
        entry.lastUse = ++uses;
        keepWithinBudget();
        return &entry;
    }
    // The game's own pictures do not come later, so nobody looks for this one again; the player's may.
    if (!shown && options.exactPath)
        table.erase(name);
    else if (!shown)
        entry.image.reset();
    return nullptr;
}

bool ImageManager::decode(ScalingImage& image, const std::string& name, const ImageOptions& options) const
{
    if (options.exactPath)
        return Device::instance()->loadImage(name, options.keepPixels, image);

    const bool halve = shrinking && !options.keepPixels;    // whoever reads pixels counts on all of them
    std::string bytes;
    // A folder without the file passes the search on to the next one, but a damaged file ends it.
    for (size_t i = options.resolutionIndex; i < resolutions.size(); ++i)
    {
        const std::string path = getImagePath(name, i);
        if (!Device::instance()->readFile(path, bytes))
            continue;
        image.path = path;
        image.folderScale = resolutions[i].scale;
        if (!image.load(bytes, options.keepPixels, halve))
        {
            ofLog(OF_ERROR, "%s: not a picture", path);
            return false;
        }
        return true;
    }
    ofLog(OF_WARNING, "Picture \"%s\" is in none of the resolution folders", name);
    return false;
}

void ImageReleaser::operator()(ScalingImage*) const
{
    // The argument is not needed, since pictures are released by name. A unique_ptr does not call
    // its deleter for null, so a picture that failed to load releases nothing.
    if (ImageManager* const images = getImageManager())    // else all pictures are gone
        images->releaseImage(name);
}

HeldImage holdImage(const std::string& name)
{
    ImageManager* images = getImageManager();
    return {images ? images->getImage(name) : nullptr, {name}};
}
