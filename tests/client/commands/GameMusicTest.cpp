/*
 * Follows what a player hears from the menu into a game and back, by running the frame loop for a
 * while and asking the Ear which sounds are playing.
 */
#include "client/commands/display/GameMusic.h"
#include "tests/client/support/Ear.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

TEST_F(GameTest, TheHomePlanetsMusicIsHeardAgainAndAgain) {
    const auto ear = std::make_shared<Ear>(loop);
    SoundManager sounds(ear, {{"Theme", SoundKind::Music, 10, true},
                              {"ThemeAlt", SoundKind::Music, 10},
                              {"Terra", SoundKind::Music, 10},
                              {"Zivav", SoundKind::Music, 5},
                              {"Space", SoundKind::Effect, 10, true}});
    sounds.StartPlayingGameMusic();
    loop.RunFrame();
    EXPECT_EQ(ear->Hear(), "Theme") << "there is no game";

    FirstTurn start({Faction::Revorov, Faction::Zivav});
    Game& game = Show(std::move(start.game), SeatId(0), true);
    sounds.StartPlayingGameMusic();
    // The 9 lies within the first run of Terra, with its 10; the 20 that follow lead to 29, so
    // Terra must have begun again by then.
    loop.RunFor(9);
    EXPECT_EQ(ear->Hear(), "Space Terra");
    loop.RunFor(20);
    EXPECT_EQ(ear->Hear(), "Space Terra");

    PlayMusicOf(game.Players[SeatId(1)], game);
    // Zivav is heard after 1 and over after 6, which fits the 5 in its entry. Then the home
    // planet's music returns by itself.
    loop.RunFor(1);
    EXPECT_EQ(ear->Hear(), "Space Zivav");
    loop.RunFor(5);
    EXPECT_EQ(ear->Hear(), "Space Terra");

    sounds.StopAllSounds();
    sounds.StopPlayingGameMusic();
    loop.RunFor(1);
    EXPECT_EQ(ear->Hear(), "Theme");
}

}  // namespace
}  // namespace ulvar
