#pragma once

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
class SoundManager
{
public:
    bool soundEffectsOn = true, voicesOn = true;    // whoever calls play asks them

    bool load(const std::string& path);
    int play(const std::string& name, SoundTable table = SoundTable::Effects);    // the channel, 0 for an unknown name
    int playIfEnabled(const std::string& name, SoundTable table = SoundTable::Effects);
    void stop(const std::string& name, int channel);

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
    using Voices = std::vector<std::shared_ptr<Voice>>;
    using Sounds = std::unordered_map<std::string, Voices>;

    static void readSounds(Sounds& sounds, const TiXmlElement* table, const std::string& path);

    Sounds effects, voices;
    int lastChannel = 0;
    SoundLoader loader;
};

void playSoundIfEnabled(const std::string& name);    // an effect of the application's manager

SoundManager* getSoundManager();    // the game's; null until it is made
