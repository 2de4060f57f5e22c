#pragma once

#include "client/ports/identity/People.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {

/// The game screen with an online game: the user plays its first seat, other people the rest.
class OnlineRoomTest : public GameRoomTest {
protected:
    explicit OnlineRoomTest(bool compact = false) : GameRoomTest(compact) {
        platform.Accept(GameCalls::GetNextGame, GameCalls::RequestChatThreadForGame, GameCalls::ArchiveGame,
                        SocialCalls::Friends);
    }

    Game& OpenOnline(const std::string& fixture) {
        auto game = std::make_shared<Game>(GameFixture(fixture));
        account.id = game->PlayerGuidsSorted[0];
        game->MetaGameInfos.GameType = GameType::Casual;
        // No time is running.
        game->MetaGameInfos.PlayerDueTimes.clear();
        game->StoredOfflineActions.emplace().Set(account.id, {});
        GameData& entry = services.Games.SetGame(game);
        entry.IsLocal = false;
        entry.LocalPlayers = {account.id};
        return Begin(entry);
    }

    struct : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return id; }
        Guid id;
    } account;
    PlatformStandIn platform;
};

}  // namespace ulvar
