#include "rules/engine/RecordedGame.h"
#include "tests/support/platform/CustomGames.h"
#include "tests/support/platform/GameHash.h"
#include "tests/support/platform/OnlineClient.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

/// The game as its recorded messages tell it, from the beginning.
class Follower {
public:
    explicit Follower(const HostedGame& host) : host_(host), game_(RebuildGame(host.Stored(), PlatformTime)) {}

    const Game& Follow() {
        const std::vector<std::shared_ptr<HalvexMessageBase>>& messages = host_.Stored().TurnSteps->at(0).Actions;
        for (; next_ < messages.size(); ++next_) port_.HandleMessage(*messages[next_]);
        return game_;
    }

private:
    const HostedGame& host_;
    Game game_;
    ReloadMessageManager port_{game_};
    std::size_t next_ = 0;
};

/// An online game with everybody who plays it.
struct Table {
    Table(int people, int computers, int seed)
        : host(Creator(), RequestFor(people, computers, seed), PlatformTime) {
        for (const auto& [id, player] : host.State().Players)
            if (!player.IsAI) clients.push_back(std::make_unique<OnlineClient>(id, host, seed + 1));
    }

    /// Somebody plays a turn; false when the game is over.
    bool PlayTurn() {
        if (host.State().MetaGameInfos.GameEnded) return false;
        if (host.PlayComputerTurn()) return true;
        for (const auto& client : clients)
            if (client->IsAwaited()) {
                client->PlayTurn();
                return true;
            }
        throw std::logic_error("Nobody plays on");
    }

    HostedGame host;
    std::vector<std::unique_ptr<OnlineClient>> clients;
};

// What a person's device shows
void Deliver(Table& table) {
    for (const HostedGame::Push& push : table.host.TakePushes())
        for (const auto& client : table.clients)
            if (client->Account() == push.Receiver) client->Receive(push.Message);
}

TEST(RecordedGamesTest, ArePlayedAgainToTheSameStateAfterEveryTurn) {
    for (int seed = 1; seed <= 200; ++seed) {
        const int people = 1 + seed % 2;
        Table table(people, 1 + seed % 3 + (seed % 3 < 2 ? 1 - people % 2 : 0) - (people == 2 && seed % 3 == 2 ? 1 : 0), seed);
        Follower follower(table.host);
        do {
            Deliver(table);
            ASSERT_EQ(HashOf(follower.Follow()), HashOf(table.host.State())) << "seed " << seed;
        } while (table.PlayTurn());
    }
}

}  // namespace
}  // namespace ulvar
