#pragma once

#include "client/commands/core/Lifecycle.h"
#include "client/core/Options.h"
#include "client/game/screen/MainGameScreenManager.h"
#include "client/menu/games/GameDownloads.h"
#include "client/online/hub/CoreHub.h"
#include "client/online/hub/Presence.h"
#include "client/online/news/NewMessageReceiver.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Calls.h"
#include "rules/engine/RecordedGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/RandomPerson.h"
#include "tests/client/support/SignedIn.h"

#include <QCoreApplication>
#include <QThread>

namespace ulvar {

/// One person's client, without its screens. It plays a seat of an online game at random, and takes whatever happens to
/// the line as a person would.
class OnlineSeat : public GameTest {
protected:
    struct Downloads : GameDownloads {
        Promise<GamePtr> GetGame(const Guid& gameId) override {
            ++Running;
            return GameDownloads::GetGame(gameId).Always([this] { --Running; });
        }
        int Running = 0;
    };
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const Question&) override { return Resolved(yes = !yes); }
        bool yes = false;
    };

    void SignIn(const QString& hubUrl, const Guid& account, const QString& token) {
        Options<ConnectionOptions>().ApiSettings.CoreHub = hubUrl;
        identity.Id = account;
        identity.Token = token;
    }

    /// Sockets live in real time, so the client's is not much faster.
    void RunFrame() {
        QCoreApplication::processEvents();
        loop.RunFrame();
        QThread::usleep(200);
    }

    bool Until(const std::function<bool()>& isSo, int frames = 10'000) {
        for (int frame = 0; frame < frames && !isSo(); ++frame) RunFrame();
        return isSo();
    }

    /// Nothing moves, and nothing covers the game.
    bool IsAtRest() const {
        return downloads.Running == 0 && !screen.Reloading() && dispatcher.AreQueuesEmpty() &&
               !dispatcher.IsRequestRunning() && !std::holds_alternative<TurnOnItsWay>(port.LastTurn);
    }

    bool IsOver() { return games.CurrentGameOrNull() && games.CurrentGame().Data->MetaGameInfos.GameEnded; }

    /// Opens the game, plays it to its end, and looks now and then whether it is still the same one there. `watch` runs
    /// whenever nothing moves here.
    void Play(const Guid& gameId, const std::function<void(const Game& here)>& watch) {
        for (int frame = 0; !IsOver(); ++frame) {
            ASSERT_LT(frame, 200'000) << "the game stands still";
            const bool isLost = !games.CurrentGameOrNull() && dispatcher.AreQueuesEmpty() && downloads.Running == 0;
            if (isLost) Open(gameId);
            RunFrame();
            if (!games.CurrentGameOrNull() || !IsAtRest()) continue;
            if (games.CurrentGame().Unsent.empty()) watch(*games.CurrentGame().Data);
            if (testing::Test::HasFailure()) return;
            if (frame % 3 == 0) AnswerIfAwaited(identity.Id, ++decisions);
        }
    }

    /// Through the screen, because an ended game may just be loading once more.
    void Leave() {
        screen.EndGame(true, MenuTab::Count);
        ASSERT_TRUE(Until([this] { return games.CurrentGameGuid().IsEmpty(); }));
    }

    /// As often as it takes.
    void Open(const Guid& gameId) {
        downloads.GetGame(gameId).Done([](const GamePtr& game) { Lifecycle::DisplayReloadGame(game, false); });
    }

    SignedIn identity;
    NewMessageReceiver news;
    CoreHub hub{news};
    Presence presence{hub};
    Downloads downloads;
    ports::MapViewController board;
    MainGameScreenManager screen{board};
    Dialog dialog;
    int decisions = 0;
};

}  // namespace ulvar
