#pragma once

#include "core/Published.h"
#include "media/sound/SoundLoader.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class TiXmlElement;

enum class SoundTable
{
    Effects,
    Voices
};

// The sounds of "sounds/sounds.xml" by their names. One name may have several voices, which take turns at random.
// Of all that have alone="1" only the latest rings on; the one before fades out.
class SoundManager
{
public:
    bool soundEffectsOn = true, voicesOn = true;    // whoever calls play asks them

    bool load(const std::string& path);
    int play(const std::string& name, SoundTable table = SoundTable::Effects);    // the channel, 0 for an unknown name
    int playIfEnabled(const std::string& name, SoundTable table = SoundTable::Effects);
    void stop(const std::string& name, int channel);
    void update(double elapsedMs);

private:
    struct Voice
    {
        std::string file;
        float volume = 1;
        std::string path;    // what `sound` holds; of a spoken line it changes with the language
        std::shared_ptr<BaseSound> sound;
        bool loaded = false;
        std::vector<int> waiting;    // channels that start when it is loaded
    };
    struct Sound
    {
        std::vector<std::shared_ptr<Voice>> voices;
        bool alone = false;
        double lastTime = 0;
        int lastChannel = 0;
    };
    using Sounds = std::unordered_map<std::string, Sound>;
    struct Ringing
    {
        std::shared_ptr<Voice> voice;
        int channel = 0;
        double fade = 1;    // 0 silent
    };

    static void readSounds(Sounds& sounds, const TiXmlElement* table, const std::string& path);
    void start(const std::shared_ptr<Voice>& voice, int channel);
    void fadeOut(Ringing ringing);

    Sounds effects, voices;
    double time = 0;    // ms
    int lastChannel = 0;
    Ringing alone;
    std::vector<Ringing> fading;
    SoundLoader loader;
    Published<SoundManager> published{this};
};

void playSoundIfEnabled(const std::string& name);    // an effect of the application's manager

inline SoundManager* getSoundManager()
{
    return Published<SoundManager>::get();
}
