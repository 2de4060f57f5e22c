#pragma once

#include "client/foundation/widgets/Counter.h"
#include "client/menu/lobby/LobbyListManager.h"
#include "client/menu/lobby/NewLobbyManager.h"

namespace ulvar {

/// Takes a seat in several of the listed lobbies at once, from the top of the list. If there are too few lobbies, it
/// opens new ones, provided that the user wants that.
class FastJoinManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Counter* count READ Count CONSTANT)
    Q_PROPERTY(bool creates MEMBER creates_ NOTIFY changed)
    Q_PROPERTY(bool canJoin READ CanJoin NOTIFY changed)

public:
    FastJoinManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyListManager& list,
                    NewLobbyManager& newLobby);

    Counter* Count() { return &count_; }
    /// Whether a listed lobby has a seat for the user, or the user wants new lobbies.
    bool CanJoin() const;

    Q_INVOKABLE void join();

Q_SIGNALS:
    /// The search has ended. The summary says how many lobbies the user has joined and opened.
    void ended(const QString& summary);
    /// The user no longer waits. Lobbies that were joined by then are among the user's own.
    void left();
    /// A lobby has been joined or opened after all, when the user no longer waited for it.
    void joinedLate();

private:
    struct Run {
        int Wanted = 0;
        bool Creates = false;
        int LeftToHost = 0;
        std::size_t Row = 0;
        int Joined = 0;
        int Created = 0;
        bool IsLineLost = false;
        bool HasBegun = false;
        std::function<void()> Uncover;
    };

    void BeginWhenListed();
    void JoinNext();
    void TakeSeat(const Guid& lobby, const Guid& reservedFor);
    void Create();
    void Refused(const HalvexBaseSignal& reply);
    void End();

    LobbyCounts& counts_;
    LobbyFiltersManager& filters_;
    LobbyListManager& list_;
    NewLobbyManager& newLobby_;
    Counter count_;
    bool creates_ = false;
    std::optional<Run> run_;
};

}  // namespace ulvar
