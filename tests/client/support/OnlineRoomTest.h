#pragma once

#include "client/ports/identity/People.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {

/// The game screen with an online game: the user plays one seat, other people the rest.
class OnlineRoomTest : public GameRoomTest {
protected:
    explicit OnlineRoomTest(bool compact = false) : GameRoomTest(compact) {
        platform.Accept(GameCalls::GetNextGame, GameCalls::RequestChatThreadForGame, GameCalls::ArchiveGame,
                        SocialCalls::Friends);
    }

    Game& OpenOnline(const std::string& fixture) { return OpenOnline(std::make_shared<Game>(GameFixture(fixture))); }
    Game& OpenOnline(const GamePtr& game, int seat = 0) {
        // The account takes the seat's id first, because the stored actions and the local players
        // below are keyed by it.
        account.id = game->PlayerGuidsSorted[seat];
        game->MetaGameInfos.GameType = GameType::Casual;
        // No time is running.
        game->MetaGameInfos.PlayerDueTimes.clear();
        game->StoredOfflineActions.emplace().Set(account.id, {});
        GameData& entry = services.Games.SetGame(game);
        entry.IsLocal = false;
        entry.LocalPlayers = {account.id};
        return Begin(entry);
    }

    static void LetTimeRun(Game& game) {
        // The game reads the frame loop's clock from here on, the same one that the due times are
        // counted from: 30 minutes are left of a quota of 60.
        game.UtcNow = FrameLoop::UtcNow;
        MetaGameInfos& times = game.MetaGameInfos;
        times.TimeForTurn = TimeSpan::FromMinutes(60);
        for (const Guid& player : game.PlayerGuidsSorted) {
            times.PlayerDueTimes.Set(player, FrameLoop::UtcNow() + TimeSpan::FromMinutes(30));
            times.PlayerTurnTimeQuotas.Set(player, times.TimeForTurn);
        }
    }
    /// As if others had ended their turns, and this player were next.
    void GoOnTo(Game& game, const Guid& player) {
        LetTimeRun(game);
        game.AwaitingInputFromPlayers = {player};
        game.CurrentPlayer = player;
        // The game was changed directly, so the screen needs some frames to take notice.
        loop.RunFor(1);
    }

    struct : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return id; }
        Guid id;
    } account;
    PlatformStandIn platform;
};

}  // namespace ulvar
