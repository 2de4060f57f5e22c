/*
 * Checks game music through the frame loop, and that a set of GameServices is connected without
 * further help. In the second test a game goes into the holder of the services and a message to
 * their message handler, which has to find the game by its guid.
 */
#include "client/commands/GameServices.h"
#include "rules/protocol/GameMessages.h"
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
    // Without a game, the same call that later brings the planet's music leads to the theme.
    sounds.StartPlayingGameMusic();
    loop.RunFrame();
    EXPECT_EQ(ear->Hear(), "Theme") << "there is no game";

    FirstTurn start({Faction::Revorov, Faction::Zivav});
    Game& game = Show(std::move(start.game), SeatId(0), true);
    sounds.StartPlayingGameMusic();
    loop.RunFor(9);
    EXPECT_EQ(ear->Hear(), "Space Terra");
    loop.RunFor(20);
    EXPECT_EQ(ear->Hear(), "Space Terra");

    PlayMusicOf(game.Players[SeatId(1)], game);
    loop.RunFor(1);
    EXPECT_EQ(ear->Hear(), "Space Zivav");
    loop.RunFor(5);
    EXPECT_EQ(ear->Hear(), "Space Terra");

    // Silences Space as well, so that the theme is heard alone once the game music has ended.
    sounds.StopAllSounds();
    sounds.StopPlayingGameMusic();
    loop.RunFor(1);
    EXPECT_EQ(ear->Hear(), "Theme");
}

TEST_F(ClientTest, TheServicesFindEachOther) {
    GameServices services;
    FirstTurn start({Faction::Revorov, Faction::Zivav});
    // The id must be set before the game is handed over, since the message below is matched to it.
    start.game.Id = {1, 1};
    const GamePtr game = services.Games.SetGame(std::make_shared<Game>(std::move(start.game))).Data;
    // The only awaited player is the one whose turn ends below, so the list is empty exactly if
    // the message reached this very game.
    game->AwaitingEndTurnFromPlayers = {SeatId(0)};

    NotifyEndTurnMessage endTurn(SeatId(0));
    endTurn.GameId = game->Id;
    services.Messages.HandleMessage(endTurn, false);
    EXPECT_TRUE(game->AwaitingEndTurnFromPlayers.empty());
}

}  // namespace
}  // namespace ulvar
