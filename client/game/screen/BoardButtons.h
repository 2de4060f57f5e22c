#pragma once

#include "client/core/Manager.h"
#include "client/ports/menu/Lobby.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The round buttons and signs over the board: which of them are shown, and which stand for something that is open.
class BoardButtons : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool hasChat READ HasChat NOTIFY changed)
    Q_PROPERTY(bool chatOpen READ IsChatOpen NOTIFY changed)
    Q_PROPERTY(int unread READ Unread NOTIFY changed)
    Q_PROPERTY(bool news READ HasNews NOTIFY changed)
    Q_PROPERTY(int awaitedGames READ AwaitedGames NOTIFY changed)
    Q_PROPERTY(bool fastAwaited READ IsFastAwaited NOTIFY changed)
    Q_PROPERTY(bool hasScenario READ HasScenario NOTIFY changed)
    Q_PROPERTY(bool scenarioOpen READ IsScenarioOpen NOTIFY changed)
    Q_PROPERTY(bool historyOpen READ IsHistoryOpen NOTIFY changed)
    Q_PROPERTY(bool federationsOpen READ AreFederationsOpen NOTIFY changed)
    Q_PROPERTY(bool canSwap READ CanSwap NOTIFY changed)
    Q_PROPERTY(bool swapped READ IsSwapped NOTIFY changed)

public:
    BoardButtons();

    bool HasChat() const { return shown_.HasChat; }
    bool IsChatOpen() const { return shown_.IsChatOpen; }
    int Unread() const { return shown_.Unread; }
    /// Whether a friend's message or request waits in the menu.
    bool HasNews() const { return shown_.HasNews; }
    /// The number of ranked games that the user waits for meanwhile.
    int AwaitedGames() const { return shown_.Awaited.Games; }
    bool IsFastAwaited() const { return shown_.Awaited.IsFast; }
    bool HasScenario() const { return shown_.HasScenario; }
    bool IsScenarioOpen() const { return shown_.IsScenarioOpen; }
    bool IsHistoryOpen() const { return shown_.IsHistoryOpen; }
    bool AreFederationsOpen() const { return shown_.AreFederationsOpen; }
    /// Whether the sides of the screen can be swapped, and whether they are. The strips then stand at the right.
    bool CanSwap() const { return shown_.CanSwap; }
    bool IsSwapped() const { return shown_.CanSwap && shown_.IsSwapped; }

    Q_INVOKABLE void menu();
    Q_INVOKABLE void chat();
    Q_INVOKABLE void chooseGames();
    Q_INVOKABLE void scenario();
    Q_INVOKABLE void history();
    Q_INVOKABLE void federations();
    Q_INVOKABLE void labels();
    Q_INVOKABLE void swapSides() { isSwapped_ = !isSwapped_; }

private:
    struct State {
        bool HasChat = false;
        bool IsChatOpen = false;
        int Unread = 0;
        bool HasNews = false;
        ports::MatchmakingSelectManager::Wishes Awaited;
        bool HasScenario = false;
        bool IsScenarioOpen = false;
        bool IsHistoryOpen = false;
        bool AreFederationsOpen = false;
        bool CanSwap = false;
        bool IsSwapped = false;
        bool operator==(const State&) const = default;
    };
    State Read() const;

    State shown_;
    bool isSwapped_ = false;
};

}  // namespace ulvar
