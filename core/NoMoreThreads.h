#pragma once

#include <pthread.h>

// For tests: as long as this lives, no thread can begin, as when the player's other programs have used up all.
class NoMoreThreads
{
public:
    NoMoreThreads()
    {
        pthread_getattr_default_np(&usual);
        pthread_attr_t tooLarge = usual;
        pthread_attr_setstacksize(&tooLarge, size_t(1) << 50);
        pthread_setattr_default_np(&tooLarge);
    }
    ~NoMoreThreads()
    {
        pthread_setattr_default_np(&usual);
        pthread_attr_destroy(&usual);
    }
    NoMoreThreads(const NoMoreThreads&) = delete;

private:
    pthread_attr_t usual;
};
