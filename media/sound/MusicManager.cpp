/*
 * Keeps one current piece of music, lets earlier ones fade out beside it and moves on through the
 * play list when a piece ends. A request merely creates a Music and queues its file; the loader's
 * callback then sets its state. The rest happens in update(), which has to be called regularly: it
 * starts what has loaded, advances the fades, applies the volume factors and picks the next track.
 */
#include "media/sound/MusicManager.h"

#include "core/Log.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "core/Xml.h"
#include "media/sound/SoundFactory.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr double songFadeMs = 1000;
constexpr int channel = 1;    // each piece of music has a sound of its own
}

// Shared with the loader's callback, so it stays alive if the manager drops it while its file is
// still loading.
struct MusicManager::Music
{
    // The callback turns Loading into Loaded or Broken; update() turns Loaded into Playing once
    // the sound has really started.
    enum State
    {
        Loading,
        Loaded,
        Broken,
        Playing
    };

    std::string name;
    float volume = 1;
    bool loop = false;
    float fade = 1;    // 0 silent, 1 at its full volume
    State state = Loading;
    // In ms. Stands in for the position until the sound plays.
    int startPosition = 0;
    std::shared_ptr<BaseSound> sound;

    // Both halves of a cross-fade together stay equally loud.
    float getVolume(float factor) const { return volume * factor * std::sin(fade * pi / 2); }
    // Turns false at the end of the sound although the state stays Playing; update() recognises
    // the end by this.
    bool isPlaying() const { return state == Playing && sound->isPlaying(channel); }
};

MusicManager::MusicManager() = default;
MusicManager::~MusicManager() = default;

bool MusicManager::load(const std::string& path)
{
    TiXmlDocument document;
    // Nothing has been cleared yet, so a failed load keeps the former tracks and lists.
    if (!loadXmlDocument(document, path))
        return false;

    const TiXmlElement* root = document.RootElement();
    // Tracks are read before the lists, whose items are checked against them.
    tracks.clear();
    for (auto* track : getXmlChildren(root, "Track"))
        tracks[getXmlAttribute(track, "name")] = {getXmlAttribute(track, "file"),
                                                  getXmlAttributeFloat(track, "volume", 1)};
    playLists.clear();
    for (auto* list : getXmlChildren(root, "PlayList"))
    {
        PlayList& playList = playLists[getXmlAttribute(list, "name")];
        playList.random = getXmlAttributeInt(list, "random");
        for (auto* item : getXmlChildren(list, "Item"))
        {
            const std::string track = getXmlAttribute(item, "track");
            // startMusic() looks names up with [], which would create a track without a file for
            // an unknown one.
            if (tracks.contains(track))
                playList.tracks.push_back(track);
            else
                ofLog(OF_WARNING, "%s:%d: there is no track \"%s\"", path, item->Row(), track);
        }
    }
    return true;
}

void MusicManager::setPlayList(const std::string& name)
{
    const auto found = playLists.find(name);
    if (name == currentPlayList || found == playLists.end())
        return;
    // Has to come before the new name is set, as the position is stored under currentPlayList.
    leaveCurrent();
    currentPlayList = name;

    const PlayList& list = found->second;
    const auto left = std::ranges::find(list.tracks, list.leftTrack);
    // The list has not played yet, or the track it was left at has been taken out as broken.
    if (left == list.tracks.end())
        return startTrack(list.random ? randomIndex(list.tracks.size()) : 0, 0);
    startTrack(left - list.tracks.begin(), 0);
    // The new music is still loading, so this is kept as its start position.
    setPosition(list.leftPosition);
}

// It fades out. Its play list remembers where it was.
void MusicManager::leaveCurrent()
{
    if (!current)
        return;
    if (const auto list = playLists.find(currentPlayList); list != playLists.end())
    {
        list->second.leftTrack = current->name;
        // Also right for music that has not started: getPosition() then gives the start position,
        // and a quick change of lists loses nothing.
        list->second.leftPosition = getPosition();
    }
    leaving.push_back(std::move(current));
}

const std::string& MusicManager::getCurrentPlayList() const
{
    return currentPlayList;
}

bool MusicManager::playMusic(const std::string& name)
{
    if (!tracks.contains(name))
        return false;
    leaveCurrent();
    // Lets setPlayList() take up the same list again later, as its name no longer equals the
    // current one.
    currentPlayList.clear();
    startMusic(name, 1, false);
    return true;
}

void MusicManager::stopMusic(const std::string& name)
{
    if (!current || current->name != name)
        return;
    // Dropped without going through `leaving`, so there is no fade of a second.
    current.reset();
    currentPlayList.clear();
}

bool MusicManager::isPlaying() const
{
    return current && current->isPlaying();
}

bool MusicManager::isCurrentMusicReady() const
{
    return isPlaying();
}

int MusicManager::getPosition() const
{
    if (!current)
        return 0;
    return current->isPlaying() ? current->sound->getPosition(channel) : current->startPosition;
}

void MusicManager::setPosition(int ms)
{
    if (!current)
        return;
    if (current->isPlaying())
        current->sound->setPosition(channel, ms);
    else
        current->startPosition = ms;
}

float& MusicManager::appVolumeFactor()
{
    // The reference stays valid when other factors are added, since std::map does not move its
    // entries.
    return volumeFactors["app"];
}

void MusicManager::setVolumeFactor(const std::string& name, float factor)
{
    volumeFactors[name] = factor;
}

void MusicManager::update(double elapsedMs)
{
    const float step = elapsedMs / songFadeMs;
    float factor = 1;
    for (const auto& [name, value] : volumeFactors)
        factor *= value;

    std::erase_if(leaving,
                  [&](const std::shared_ptr<Music>& music)
                  {
                      // Counts down from wherever the fade stood: music that had only come up to
                      // 0.5 is gone after half a second.
                      music->fade -= step;
                      // Music that was left before it began is dropped here at once. Dropping
                      // releases the sound.
                      if (music->fade <= 0 || !music->isPlaying())
                          return true;
                      music->sound->setVolume(channel, music->getVolume(factor));
                      return false;
                  });

    if (!current)
        return;
    if (current->state == Music::Loaded)
    {
        // The state stays Loaded, so the next update tries again.
        if (!current->sound->play(channel, current->loop, current->getVolume(factor)))
            return;    // there is no sound device yet
        current->state = Music::Playing;
        if (current->startPosition > 0)
            current->sound->setPosition(channel, current->startPosition);
        // After the end of the sound getPosition() falls back to this value, which should then be
        // 0.
        current->startPosition = 0;
    }
    else if (current->isPlaying())
    {
        // Held at 1, because the sine in getVolume() would sink again beyond it.
        current->fade = std::min(current->fade + step, 1.0f);
        current->sound->setVolume(channel, current->getVolume(factor));
    }
    else if (current->state == Music::Playing || current->state == Music::Broken)
    {
        // The music has run out or its file did not load. While it is still loading, none of the
        // branches applies.
        startNextTrack();
    }
}

void MusicManager::startNextTrack()
{
    const auto found = playLists.find(currentPlayList);
    if (found == playLists.end())
        return current.reset();

    PlayList& list = found->second;
    // Taken out until the next load(), so a list of nothing but broken tracks falls silent instead
    // of trying them for ever.
    if (current->state == Music::Broken)
        std::erase(list.tracks, current->name);
    // Keeps a random list from repeating the track just heard: with 4 tracks and index 1, random
    // values 0 to 2 give 2, 3 and 4, and 4 wraps to 0.
    const int others = static_cast<int>(list.tracks.size()) - 1;
    startTrack(trackIndex + 1 + (list.random ? randomIndex(others) : 0), 1);
}

// Of the current play list, counted round and round.
void MusicManager::startTrack(size_t index, float fade)
{
    const std::vector<std::string>& names = playLists[currentPlayList].tracks;
    if (names.empty())
        return current.reset();
    trackIndex = index % names.size();
    // A lone track loops within the sound, so no reloading interrupts it.
    startMusic(names[trackIndex], fade, names.size() == 1);
}

void MusicManager::startMusic(const std::string& name, float fade, bool loop)
{
    const Track& track = tracks[name];
    current = std::make_shared<Music>();
    current->name = name;
    current->volume = track.volume;
    current->loop = loop;
    current->fade = fade;
    current->sound = createSound();
    // The callback holds the Music and not the manager, so a late result cannot change the state
    // of music that was chosen since.
    loader.queueSound(current->sound, getDataPath(track.file), true,
                      [music = current](bool loaded) { music->state = loaded ? Music::Loaded : Music::Broken; });
}
