/*
 * Plays sounds by name. play picks a voice and a new channel number, then start plays it at once
 * or lets the channel wait while the loader thread reads the file. The loader's answer comes back
 * on the main thread and starts the channels still waiting by then. update moves the clock on
 * which both fading and the check for repeated effects depend.
 */
#include "media/sound/SoundManager.h"

#include "core/Log.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "core/Xml.h"
#include "media/sound/SoundFactory.h"

#include <utility>

namespace
{
constexpr double fadeMs = 400;
constexpr double togetherMs = 50;    // the same effect twice at once is only louder
}

bool SoundManager::load(const std::string& path)
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return false;
    // Reached only once the document is read, so a failed load keeps the earlier tables.
    readSounds(effects, document.RootElement()->FirstChildElement("Effects"), path);
    readSounds(voices, document.RootElement()->FirstChildElement("Voices"), path);
    return true;
}

void SoundManager::readSounds(Sounds& sounds, const TiXmlElement* table, const std::string& path)
{
    sounds.clear();
    for (auto* sound : getXmlChildren(table, "Sound"))
    {
        Sound found;
        found.alone = getXmlAttributeInt(sound, "alone");
        for (auto* voice : getXmlChildren(sound, "Voice"))
            found.voices.push_back(
                std::make_shared<Voice>(getXmlAttribute(voice, "file"), getXmlAttributeFloat(sound, "volume", 1)));

        // Of two sounds with the same name the first stays, since try_emplace leaves an existing
        // entry alone.
        const std::string name = getXmlAttribute(sound, "name");
        if (name.empty() || found.voices.empty())
            ofLog(OF_WARNING, "%s:%d: <Sound> needs a name and a <Voice>, has name=\"%s\"", path, sound->Row(), name);
        else
            sounds.try_emplace(name, std::move(found));
    }
}

int SoundManager::play(const std::string& name, SoundTable table)
{
    Sounds& sounds = table == SoundTable::Effects ? effects : voices;
    const auto found = sounds.find(name);
    if (found == sounds.end())
        return 0;

    Sound& sound = found->second;
    // lastChannel is 0 before the first play and after a stop, so neither counts as a repeat. An
    // effect played at 1000 ms and again at 1040 ms returns the first channel; at 1050 ms it
    // starts anew. Spoken lines are exempt.
    if (table == SoundTable::Effects && sound.lastChannel && time - sound.lastTime < togetherMs)
        return sound.lastChannel;
    sound.lastTime = time;
    sound.lastChannel = ++lastChannel;

    const std::shared_ptr<Voice>& voice = pickRandom(sound.voices);
    if (sound.alone)
        fadeOut(std::exchange(alone, {voice, lastChannel}));
    start(voice, lastChannel);
    return lastChannel;
}

void SoundManager::start(const std::shared_ptr<Voice>& voice, int channel)
{
    // Worked out at each play, because the same file name can lead to another path after a change
    // of language.
    const std::string path = getDataPath(voice->file);
    if (voice->path == path && voice->loaded)
    {
        voice->sound->play(channel, false, voice->volume);
        return;
    }

    voice->waiting.push_back(channel);
    if (voice->path == path)
        return;
    // Channels that waited for the former path stay in the list and start with the new sound.
    voice->path = path;
    voice->loaded = false;
    voice->sound = createSound();
    loader.queueSound(voice->sound, path, false,
                      [voice, sound = voice->sound](bool succeeded)
                      {
                          if (voice->sound != sound)
                              return;    // the language has changed meanwhile
                          // Set after a failure too, so a bad file isn't read again at each play.
                          voice->loaded = true;
                          for (const int channel : voice->waiting)
                              sound->play(channel, false, voice->volume);
                          voice->waiting.clear();
                      });
}

void SoundManager::fadeOut(Ringing ringing)
{
    if (!ringing.voice)
        return;
    // One that still waits for its file is cancelled here and never starts.
    std::erase(ringing.voice->waiting, ringing.channel);
    if (ringing.voice->loaded && ringing.voice->sound->isPlaying(ringing.channel))
        fading.push_back(std::move(ringing));
}

void SoundManager::update(double elapsedMs)
{
    time += elapsedMs;
    std::erase_if(fading,
                  [&](Ringing& ringing)
                  {
                      const Voice& voice = *ringing.voice;
                      // Falls from 1 to 0 in 400 ms: after 100 ms, a sound of volume 0.8 is at
                      // 0.6.
                      ringing.fade -= elapsedMs / fadeMs;
                      if (ringing.fade > 0)
                          voice.sound->setVolume(ringing.channel, static_cast<float>(voice.volume * ringing.fade));
                      else
                          voice.sound->stop(ringing.channel);
                      return ringing.fade <= 0;
                  });
}

int SoundManager::playIfEnabled(const std::string& name, SoundTable table)
{
    return (table == SoundTable::Effects ? soundEffectsOn : voicesOn) ? play(name, table) : 0;
}

void SoundManager::stop(const std::string& name, int channel)
{
    for (Sounds* sounds : {&effects, &voices})
    {
        const auto found = sounds->find(name);
        if (found == sounds->end())
            continue;
        if (found->second.lastChannel == channel)
            found->second.lastChannel = 0;
        // Which voice took the channel isn't recorded, so each one of this name drops it.
        for (const std::shared_ptr<Voice>& voice : found->second.voices)
        {
            std::erase(voice->waiting, channel);
            if (voice->loaded)
                voice->sound->stop(channel);
        }
    }
}

void playSoundIfEnabled(const std::string& name)
{
    if (SoundManager* sounds = getSoundManager())
        sounds->playIfEnabled(name);
}
