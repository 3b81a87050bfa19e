/*
 * Checks order, double registration and destruction during a reload with parts that log their
 * names.
 */
#include "core/IReload.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

TEST(IReload, reloadsInOrderAndSkipsWhatGoesAwayMeanwhile)
{
    struct Part : IReload
    {
        Part(std::string& log, char name) : log(log), name(name)
        {
            addToReloadList(this);
            // The second call must change nothing, or the names would be logged twice.
            addToReloadList(this);
        }
        void reload() override
        {
            log += name;
            // Destroys 'b' while the round is running, before its turn comes.
            other.reset();
        }
        std::string& log;
        char name;
        std::unique_ptr<Part> other;
    };

    std::string log;
    Part first(log, 'a');
    first.other = std::make_unique<Part>(log, 'b');
    Part last(log, 'c');

    IReload::reloadAll();
    EXPECT_EQ(log, "ac");
}
