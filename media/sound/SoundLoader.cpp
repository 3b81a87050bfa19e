#include "media/sound/SoundLoader.h"

#include "core/MainThread.h"
#include "media/sound/SoundFactory.h"

void SoundLoader::queueSound(std::shared_ptr<BaseSound> sound, const std::string& path, bool stream,
                             std::function<void(bool)> loaded)
{
    auto task = [sound = std::move(sound), path, stream, loaded = std::move(loaded)]() mutable
    {
        const bool succeeded = sound->load(path, stream);
        // The sound goes along, since it may play by the time this thread would let go of it.
        runOnMainThread([sound = std::move(sound), loaded = std::move(loaded), succeeded] { loaded(succeeded); });
    };
    queueTask(0, std::move(task));
}
