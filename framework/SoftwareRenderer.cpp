#include "framework/SoftwareRenderer.h"

#include <GL/glx.h>
#include <ctime>
#include <dlfcn.h>
#include <pthread.h>
#include <string_view>

bool canShowParts()
{
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    Display* const display = glXGetCurrentDisplay();
    const std::string_view extensions = glXQueryExtensionsString(display, DefaultScreen(display));
    return renderer.starts_with("llvmpipe") && extensions.find("GLX_MESA_copy_sub_buffer") != extensions.npos;
}

// llvmpipe draws with several threads, and frees what they share as soon as the last of them says that it is done. On a
// busy machine that one may not yet have let go of its lock, and would then write into memory that is somebody else's.
// So this takes the place of the system's function, also for the driver: a lock that is held is waited for.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept
{
    static const auto destroy = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    timespec limit = {};    // for one that this very thread holds
    clock_gettime(CLOCK_MONOTONIC, &limit);
    ++limit.tv_sec;
    if (pthread_mutex_clocklock(mutex, CLOCK_MONOTONIC, &limit) == 0)
        pthread_mutex_unlock(mutex);
    return destroy(mutex);
}
