/*
 * Captures standard error to check that each control character in a logged name becomes one blank.
 */
#include "core/Log.h"

#include <gtest/gtest.h>

TEST(Log, aTerminalObeysNoName)
{
    testing::internal::CaptureStderr();
    ofLog(OF_WARNING, "%s is no save", "a\x1B]0;owned\x07\rb\nc\x7F");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning: a ]0;owned  b c  is no save\n");
}
