#include "media/sound/SoundManager.h"

#include "core/Log.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "core/Xml.h"
#include "media/sound/SoundFactory.h"

bool SoundManager::load(const std::string& path)
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return false;
    readSounds(effects, document.RootElement()->FirstChildElement("Effects"), path);
    readSounds(voices, document.RootElement()->FirstChildElement("Voices"), path);
    return true;
}

void SoundManager::readSounds(Sounds& sounds, const TiXmlElement* table, const std::string& path)
{
    sounds.clear();
    for (auto* sound = table ? table->FirstChildElement("Sound") : nullptr; sound;
         sound = sound->NextSiblingElement("Sound"))
    {
        Voices found;
        for (auto* voice = sound->FirstChildElement("Voice"); voice; voice = voice->NextSiblingElement("Voice"))
            found.push_back(
                std::make_shared<Voice>(getXmlAttribute(voice, "file"), getXmlAttributeFloat(sound, "volume", 1)));

        const std::string name = getXmlAttribute(sound, "name");
        if (name.empty() || found.empty())
            ofLog(OF_WARNING, "%s:%d: <Sound> needs a name and a <Voice>, has name=\"%s\"", path, sound->Row(), name);
        else
            sounds.try_emplace(name, std::move(found));
    }
}

int SoundManager::play(const std::string& name, SoundTable table)
{
    const Sounds& sounds = table == SoundTable::Effects ? effects : voices;
    const auto found = sounds.find(name);
    if (found == sounds.end())
        return 0;

    const std::shared_ptr<Voice>& voice = found->second[randomIndex(found->second.size())];
    const int channel = ++lastChannel;
    const std::string path = getDataPath(voice->file);
    if (voice->path == path && voice->loaded)
    {
        voice->sound->play(channel, false, voice->volume);
        return channel;
    }

    voice->waiting.push_back(channel);
    if (voice->path != path)
    {
        voice->path = path;
        voice->loaded = false;
        voice->sound = SoundFactory::instance()->createSound();
        loader.queueSound(voice->sound, path, false,
                          [voice, sound = voice->sound](bool succeeded)
                          {
                              if (voice->sound != sound)
                                  return;    // the language has changed meanwhile
                              voice->loaded = true;
                              for (const int channel : voice->waiting)
                                  sound->play(channel, false, voice->volume);
                              voice->waiting.clear();
                          });
    }
    return channel;
}

int SoundManager::playIfEnabled(const std::string& name, SoundTable table)
{
    return (table == SoundTable::Effects ? soundEffectsOn : voicesOn) ? play(name, table) : 0;
}

void SoundManager::stop(const std::string& name, int channel)
{
    for (const Sounds* sounds : {&effects, &voices})
    {
        const auto found = sounds->find(name);
        if (found == sounds->end())
            continue;
        for (const std::shared_ptr<Voice>& voice : found->second)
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
