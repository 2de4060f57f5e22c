/*
 * Sets up a platform, one hosted game and a client for each person, and drives them from a test.
 * PlayTurn lets one seat move, and Deliver carries the waiting pushes to the clients. With faulty
 * set, messages are delayed, lost, doubled and swapped, and the clients must recover by asking
 * again.
 */
#pragma once

#include "tests/support/platform/CustomGames.h"
#include "tests/support/platform/OnlineClient.h"

namespace ulvar {

/// An online game with everybody who plays it, and the way that messages take to them.
struct Table {
    Table(int people, int computers, int seed, HostedGame::ComputerMaker makeComputer = PlayAtRandom)
        : platform(PlatformTime, std::move(makeComputer)),
          host(platform.StartCustomGame(Creator(), RequestFor(people, computers, seed))),
          luck(seed) {
        for (const auto& [id, player] : host.State().Players)
            if (!player.IsAI) clients.push_back(std::make_unique<OnlineClient>(id, host, seed + 1));
    }

    OnlineClient& ClientOf(const Guid& account) {
        return **std::ranges::find(clients, account, [](const auto& client) { return client->Account(); });
    }

    void Deliver() {
        // A delayed call leaves the pushes with the host, where a later call finds them.
        const bool delayed = faulty && luck.Next(3) == 0;
        if (delayed) return;
        // Repeats until nothing is left, because a client that notices a gap asks for messages
        // while it receives, which queues new pushes.
        for (auto pushes = host.TakePushes(); !pushes.empty(); pushes = host.TakePushes()) {
            if (faulty) DropRepeatAndMix(pushes);
            for (const HostedGame::Push& push : pushes) ClientOf(push.Receiver).Receive(push.Message);
        }
    }

    void DropRepeatAndMix(std::vector<HostedGame::Push>& pushes) {
        // After an erasure the index steps back, so the message that moves up is not passed over.
        // At 0 it wraps around, and the increment brings it back to 0.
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

    // Must stand before host and the clients, which refer to a game that it owns: members are made
    // in this order.
    Platform platform;
    HostedGame& host;
    std::vector<std::unique_ptr<OnlineClient>> clients;
    bool faulty = false;
    SubtractiveRandom luck;
};

}  // namespace ulvar
