/*
 * Checks that the holder's lead over the local clock follows the time told last, and that a told
 * time means the same moment whether it ends in Z, in +00:00 or in nothing.
 */
#include "client/menu/games/GameRow.h"
#include "client/online/news/ServerTimeHolder.h"
#include "client/stage/FrameLoop.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

TEST(ServerTimeTest, GoesOnFromWhatThePlatformHasToldLast) {
    ServerTimeHolder clock;
    const DateTime now = FrameLoop::UtcNow();
    // The last value lies between the other two, so a holder that kept the smallest or the largest
    // would miss 4 minutes.
    for (const int minutes : {3, 5, 4}) clock.SetTime(now + TimeSpan::FromMinutes(minutes));
    EXPECT_NEAR(static_cast<double>(clock.Ahead().Ticks), static_cast<double>(TimeSpan::FromMinutes(4).Ticks),
                static_cast<double>(TimeSpan::FromSeconds(30).Ticks));
}

TEST(ServerTimeTest, MeansTheSameWhateverMarkItComesWith) {
    // In POSIX notation this zone is two hours ahead of UTC, so a time mistaken for local would be
    // two hours off.
    qputenv("TZ", "XYZ-2");
    tzset();
    const DateTime now = FrameLoop::UtcNow();
    const std::string text = DateTime{now.Ticks}.ToString();
    for (const char* mark : {"Z", "+00:00", ""}) {
        SCOPED_TRACE(mark);
        const DateTime told = *DateTime::Parse(text + mark);
        ServerTimeHolder clock;
        clock.SetTime(told);
        EXPECT_LT(clock.Ahead(), TimeSpan::FromMinutes(1));
        CompactGame game;
        game.CurrentPlayers = {{1, 1}};
        game.PlayerDueTimes->Set({1, 1}, told + TimeSpan::FromMinutes(30));
        EXPECT_EQ(Describe(ListedGame(game), {1, 1}, now).Clock, "00:30:00");
    }
    qunsetenv("TZ");
    tzset();
}

}  // namespace
}  // namespace ulvar
