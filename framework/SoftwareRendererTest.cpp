/*
 * Has one thread hold a mutex while another destroys it through the address that dlsym finds. The
 * call must succeed, and must not return before the holder has let go.
 */
#include "framework/SoftwareRenderer.h"

#include <atomic>
#include <chrono>
#include <dlfcn.h>
#include <future>
#include <gtest/gtest.h>
#include <pthread.h>
#include <thread>

TEST(SoftwareRenderer, whatADrawingThreadStillHoldsIsNotTakenFromIt)
{
    const auto found = dlsym(RTLD_DEFAULT, "pthread_mutex_destroy");    // by the driver, too
    pthread_mutex_t mutex = PTHREAD_MUTEX_INITIALIZER;
    std::promise<void> holds;
    std::atomic<bool> hasLetGo = false;
    std::thread drawing(
        [&]
        {
            pthread_mutex_lock(&mutex);
            holds.set_value();
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            // Set before the unlock, so whoever gets the lock next finds it true.
            hasLetGo = true;
            pthread_mutex_unlock(&mutex);
        });
    // Otherwise the mutex could be destroyed before the thread has locked it.
    holds.get_future().wait();
    EXPECT_EQ(reinterpret_cast<int (*)(pthread_mutex_t*)>(found)(&mutex), 0);
    EXPECT_TRUE(hasLetGo);
    drawing.join();
}
