#include "client/online/news/ServerTimeHolder.h"
#include "client/stage/FrameLoop.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

TEST(ServerTimeTest, GoesOnFromWhatThePlatformHasToldLast) {
    ServerTimeHolder clock;
    const DateTime now = FrameLoop::UtcNow();
    for (const int minutes : {3, 5, 4}) clock.SetTime(now + TimeSpan::FromMinutes(minutes));
    EXPECT_NEAR(static_cast<double>(clock.Ahead().Ticks), static_cast<double>(TimeSpan::FromMinutes(4).Ticks),
                static_cast<double>(TimeSpan::FromSeconds(30).Ticks));
}

}  // namespace
}  // namespace ulvar
