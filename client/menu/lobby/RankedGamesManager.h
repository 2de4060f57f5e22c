#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/foundation/widgets/Counter.h"
#include "client/ports/menu/Lobby.h"
#include "rules/protocol/LobbyMessages.h"

#include <optional>
#include <set>

namespace ulvar {

/// The queue for ranked games: for how many games the user waits, and whether for a fast one too. Only the platform
/// remembers this. Games that it finds are announced here.
class RankedGamesManager : public Manager, public ports::MatchmakingSelectManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(ulvar::Counter* games READ Games CONSTANT)
    Q_PROPERTY(bool fast READ WantsFastGame NOTIFY changed)
    Q_PROPERTY(QString commit READ Commit NOTIFY changed)
    Q_PROPERTY(bool canCommit READ CanCommit NOTIFY changed)
    Q_PROPERTY(int awaitedGames READ AwaitedGames NOTIFY changed)
    Q_PROPERTY(bool fastAwaited READ IsFastAwaited NOTIFY changed)

public:
    RankedGamesManager();

    Tweener* Panel() { return &tweener_; }
    Counter* Games() { return &games_; }
    bool WantsFastGame() const { return wantsFast_; }
    /// The text of the dialog's main button.
    QString Commit() const;
    bool CanCommit() const;

    Wishes Awaited() const override { return known_; }
    int AwaitedGames() const { return known_.Games; }
    bool IsFastAwaited() const { return known_.IsFast; }

    void Init(bool automatic) override;
    void UpdateQueues() override;
    void HearOfList(const std::vector<CompactGame>& running) override;
    Promise<> SetFastQueue(bool isWaiting) override;
    /// Leaves the fast queue when the window is no longer active, because the game would begin without the player.
    void FollowWindow(Qt::ApplicationState state);

    Q_INVOKABLE void open();
    Q_INVOKABLE void chooseFast(bool wanted);
    Q_INVOKABLE void submit();
    Q_INVOKABLE void cancel() { tweener_.Exit(); }

private:
    Promise<Wishes> Ask();
    void ExpectFastGame(bool isWaiting);
    void Know(const Wishes& wishes);
    void Show(const Wishes& wishes);
    void PlayOneByItself(const Wishes& wishes);

    void HearOfGame(const MatchMakedGameCreatedStreamMessage& message);
    void HearOfStart(const StartGameStreamMessage& message);

    Tweener tweener_;
    Counter games_;
    bool wantsFast_ = false;
    /// The games for which the user waits, as the platform has told it. The fast one counts from the press on.
    Wishes known_;
    /// The games whose start was announced, or that have opened by themselves.
    std::set<Guid> toldGames_;
    /// The games that were there at the sign-in; none until the platform's first list has come.
    std::optional<std::set<Guid>> oldGames_;
    /// Whether the queue for a fast game was left. The user is told when the window is active again.
    bool hasLeftFastQueue_ = false;
    /// The latest request. Answers to earlier ones are dropped.
    Visit question_;
    /// The latest wish. Users aren't told what becomes of earlier ones.
    Visit wish_;
    /// The report that the fast queue was left. It holds until the user waits for a fast game again.
    Visit leaving_;
};

}  // namespace ulvar
