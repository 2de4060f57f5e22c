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

/// An online game with everybody who plays it, and the way that messages take to them.
struct Table {
    Table(int people, int computers, int seed)
        : host(platform.StartCustomGame(Creator(), RequestFor(people, computers, seed))), luck(seed) {
        for (const auto& [id, player] : host.State().Players)
            if (!player.IsAI) clients.push_back(std::make_unique<OnlineClient>(id, host, seed + 1));
    }

    OnlineClient& ClientOf(const Guid& account) {
        return **std::ranges::find(clients, account, [](const auto& client) { return client->Account(); });
    }

    void Deliver() {
        for (auto pushes = host.TakePushes(); !pushes.empty(); pushes = host.TakePushes()) {
            if (faulty) DropRepeatAndMix(pushes);
            for (const HostedGame::Push& push : pushes) ClientOf(push.Receiver).Receive(push.Message);
        }
    }

    void DropRepeatAndMix(std::vector<HostedGame::Push>& pushes) {
        for (std::size_t i = 0; i < pushes.size(); ++i) {
            const int fate = luck.Next(20);
            if (fate == 0)
                pushes.erase(pushes.begin() + static_cast<std::ptrdiff_t>(i--));
            else if (fate == 1)
                pushes.push_back(pushes[i]);
            else if (fate == 2)
                std::swap(pushes[i], pushes[static_cast<std::size_t>(luck.Next(static_cast<int>(i) + 1))]);
        }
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
        if (!faulty) throw std::logic_error("Nobody plays on");
        // The awaited player does not know it yet.
        for (const auto& client : clients) client->AskForMissingMessages();
        return true;
    }

    Platform platform{PlatformTime};
    HostedGame& host;
    std::vector<std::unique_ptr<OnlineClient>> clients;
    bool faulty = false;
    SubtractiveRandom luck;
};

TEST(RecordedGamesTest, ArePlayedAgainToTheSameStateAfterEveryTurn) {
    for (int seed = 1; seed <= 200; ++seed) {
        Table table(1, 1 + seed % 3, seed);
        Follower follower(table.host);
        do {
            table.Deliver();
            ASSERT_EQ(HashOf(follower.Follow()), HashOf(table.host.State())) << "seed " << seed;
        } while (table.PlayTurn());
    }
}

class OnlineGamesTest : public testing::TestWithParam<bool> {};

TEST_P(OnlineGamesTest, AllCopiesAgreeAfterEveryTurn) {
    int compared = 0, reloads = 0, turns = 0;
    for (int seed = 1; seed <= 50; ++seed) {
        Table table(2, seed % 3, seed);
        table.faulty = GetParam();
        Follower follower(table.host);
        do {
            ++turns;
            table.Deliver();
            const Game& game = table.host.State();
            const std::uint64_t hash = HashOf(game);
            ASSERT_EQ(HashOf(follower.Follow()), hash) << "seed " << seed;
            for (const auto& client : table.clients) {
                // A copy can lag behind for a while.
                if (client->Copy().MetaGameInfos.CurrentMessageSequence != game.MetaGameInfos.CurrentMessageSequence)
                    continue;
                ++compared;
                ASSERT_EQ(HashOf(client->Copy()), hash) << "seed " << seed;
            }
        } while (table.PlayTurn());
        for (const auto& client : table.clients) reloads += client->NumReloads();
    }
    std::cout << turns << " turns, " << compared << " compared, " << reloads << " reloads\n";
}

INSTANTIATE_TEST_SUITE_P(Network, OnlineGamesTest, testing::Bool(),
                         [](const auto& faulty) { return faulty.param ? "Faulty" : "Reliable"; });

}  // namespace
}  // namespace ulvar
