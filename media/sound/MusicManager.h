#pragma once

#include "core/Published.h"
#include "media/sound/SoundLoader.h"

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

// The music of "sounds/music.xml": single tracks, and play lists that repeat.
class MusicManager
{
public:
    MusicManager();
    ~MusicManager();

    bool load(const std::string& path);
    void setPlayList(const std::string& name);        // takes over within a second, where it was left the last time;
                                                      // an unknown name changes nothing
    const std::string& getCurrentPlayList() const;    // "" for none
    bool playMusic(const std::string& name);          // the current music fades out; false for an unknown name
    void stopMusic(const std::string& name);          // when it is the current one
    bool isPlaying() const;
    bool isOver() const { return !current; }    // nor does any wait to be loaded
    bool isCurrentMusicReady() const;           // loaded and playing
    int getPosition() const;                    // ms, 0 without music
    void setPosition(int ms);
    float& appVolumeFactor();                                       // entry "app" of the factors: 0 off, 1 on
    void setVolumeFactor(const std::string& name, float factor);    // volume = track volume x all factors
    void update(double elapsedMs);

private:
    struct Track
    {
        std::string file;
        float volume = 1;
    };
    struct PlayList
    {
        bool random = false;
        std::vector<std::string> tracks;
        std::string leftTrack;    // "": it has not played yet
        int leftPosition = 0;     // ms
    };
    struct Music;

    void leaveCurrent();
    void startNextTrack();
    void startTrack(size_t index, float fade);
    void startMusic(const std::string& name, float fade, bool loop);

    std::unordered_map<std::string, Track> tracks;
    std::unordered_map<std::string, PlayList> playLists;
    std::map<std::string, float> volumeFactors = {{"app", 1.0f}};

    std::string currentPlayList;
    size_t trackIndex = 0;    // in it
    std::shared_ptr<Music> current;
    std::vector<std::shared_ptr<Music>> leaving;    // fade out
    SoundLoader loader;
    Published<MusicManager> published{this};
};

inline MusicManager* getMusicManager()
{
    return Published<MusicManager>::get();
}
