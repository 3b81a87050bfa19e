#include "media/sound/openal/Library.h"

#include <cstdlib>
#include <dlfcn.h>

namespace openal
{

#define DEFINE(name) decltype(&::name) name = nullptr;
OPENAL_FUNCTIONS(DEFINE)
#undef DEFINE

// Where there is no sound card, the libraries would say so in a dozen lines at each look for one. Before main() starts,
// no thread reads the environment.
static const bool isOpenAlQuiet = setenv("ALSOFT_LOGLEVEL", "0", false) == 0;

static void ignoreAlsa(const char*, int, const char*, int, const char*, ...) {}

static void silenceAlsa()
{
    static void* const library = dlopen("libasound.so.2", RTLD_NOW);
    if (void* const listen = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr)
        reinterpret_cast<int (*)(decltype(&ignoreAlsa))>(listen)(ignoreAlsa);
}

// OpenAL looks for sound servers once, when it is loaded. The game may start before them, so it loads it anew until
// there is one.
bool loadLibrary()
{
    static void* library = nullptr;
    if (library)
        dlclose(library);
    silenceAlsa();
    library = dlopen("libopenal.so.1", RTLD_NOW);
    if (!library)
        return false;
#define FIND(name) name = reinterpret_cast<decltype(name)>(dlsym(library, #name));
    OPENAL_FUNCTIONS(FIND)
#undef FIND
    return true;
}

// A sound server that ends or starts anew leaves us with a device that plays nothing any more.
bool isDeviceThere()
{
    ALCint connected = 0;
    alcGetIntegerv(alcGetContextsDevice(alcGetCurrentContext()), ALC_CONNECTED, 1, &connected);
    return connected;
}

}
