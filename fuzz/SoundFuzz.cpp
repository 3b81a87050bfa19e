/*
 * Opens each input as a sound, reads twenty blocks and one more from the middle.
 */
#include "fuzz/Fuzz.h"
#include "media/sound/SoundFile.h"

#include <sys/mman.h>
#include <unistd.h>

// Sounds are read from files, so the text becomes one in memory.
void readText(const std::string& text)
{
    static const int file = memfd_create("sound", 0);
    // All inputs share one file, so it is emptied first: the tail of a longer input would
    // otherwise follow a shorter one.
    require(ftruncate(file, 0) == 0 && pwrite(file, text.data(), text.size(), 0) == ssize_t(text.size()));
    SoundFile sound("/proc/self/fd/" + std::to_string(file));
    if (!sound.isOpen())
        return;

    std::vector<int16_t> samples;
    for (int i = 0; i < 20; ++i)
    {
        sound.read(samples, 4096);
        // The limit counts samples of all channels: 8192 for stereo.
        require(samples.size() <= 4096u * sound.getChannels());
    }
    sound.seek(sound.getLength() / 2);
    sound.read(samples, 4096);
}
