#pragma once

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/ports/commands/ComputerSeats.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/ClientTest.h"

namespace ulvar {

/// A client without screens on which games can be played.
class GameTest : public ClientTest {
protected:
    using ClientTest::ClientTest;

    /// Plays the seats of this device too. The questions wait until the test answers them.
    struct Seats : ports::AIHolder {
        bool AlwaysAI() const override { return true; }
        void Execute(const Question& question) override { Asked.push_back(question); }
        std::vector<Question> Asked;
    };

    /// Puts a game on screen. A person on this device plays one of its seats, in a local game the computer the others.
    Game& Show(Game game, const Guid& person, bool isLocal) {
        GameData& entry = games.SetGame(std::make_shared<Game>(std::move(game)));
        entry.IsLocal = isLocal;
        entry.LocalPlayers = {person};
        entry.AiPlayers.clear();
        for (const Guid& seat : entry.Data->PlayerGuidsSorted)
            if (isLocal && seat != person) entry.AiPlayers.push_back(seat);
        games.SetCurrentGameGuid(entry.Data->Id);
        return *entry.Data;
    }

    ports::LPManager messages;
    GameHolder games;
    Dispatcher dispatcher;
    AutoReplyManager replies;
    MessageManager port;
    Seats seats;
};

}  // namespace ulvar
