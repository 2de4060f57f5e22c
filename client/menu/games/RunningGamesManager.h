#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/games/GameRow.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Start.h"
#include "client/stage/FrameLoop.h"
#include "rules/protocol/CompetitionSignals.h"
#include "rules/protocol/GameSignals.h"

#include <QStringList>

namespace ulvar {

/// The list of games that go on: those on this device's disk, and those on the platform with its invitations.
class RunningGamesManager : public Manager, public ports::MenuPage, public ports::OnlinePlayManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(QAbstractItemModel* games READ Games CONSTANT)
    Q_PROPERTY(QVariantList tabs READ Tabs NOTIFY changed)
    Q_PROPERTY(int tab READ CurrentTab NOTIFY changed)
    Q_PROPERTY(bool online READ IsOnline NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(QString problem READ Problem NOTIFY changed)
    Q_PROPERTY(bool showsMoves READ ShowsMoves NOTIFY changed)

public:
    RunningGamesManager();

    Tweener* Page() override { return &tweener_; }
    void Open() override { OpenAt(std::exchange(next_, {})); }
    /// Marks a game and shows its tab, and fetches it if it is on the platform.
    void OpenAt(const Guid& focusedGame);

    QAbstractItemModel* Games() { return &rows_; }
    /// What people can choose from, each with how many games there are and how many wait for the user.
    QVariantList Tabs() const;
    int CurrentTab() const;
    /// Whether there are other games than those on this device.
    bool IsOnline() const;
    bool IsLoading() const { return isLoading_; }
    /// Why games that the platform has may be missing here.
    QString Problem() const { return ChosenTab() == Tab::Local ? QString() : problem_; }
    /// What the others have done is played again whenever an online game is opened.
    bool ShowsMoves() const;

    void AddGameForDebugging(const GamePtr& game) override;
    void RemoveGame(const Guid& gameId) override;
    void Update() override;
    void UpdateGame(const Guid& gameId) override;
    void CountInvitations() override { LoadTournaments(); }
    std::optional<ports::GameInvitation> InvitationOf(const std::vector<Guid>& players) const override;
    Promise<Guid> AcceptInvitation(const Guid& gameId) override;
    void OpenNextAt(const Guid& gameId) override { next_ = gameId; }

    Q_INVOKABLE void chooseTab(int index);
    Q_INVOKABLE void showMoves(bool show);
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void open(const QString& id);
    /// Whatever the row offers: surrender, claim or remove.
    Q_INVOKABLE void act(const QString& id);
    Q_INVOKABLE void answer(const QString& id, bool accept);

Q_SIGNALS:
    void changed();

private:
    enum class Tab { Ranked, Casual, Local, Tournament, Event };
    struct Contents {
        int Games = 0;
        /// For a move or an answer.
        int Waiting = 0;
    };

    static Tab TabOf(const ListedGame& game);
    std::vector<Tab> ShownTabs() const;
    /// The tab that people have chosen last.
    Tab UsualTab() const;
    Tab ChosenTab() const { return tab_.value_or(UsualTab()); }
    Contents In(Tab tab) const;
    /// To games and to tournaments.
    int WaitingInvitations() const;
    void TurnToFocused();

    void ReadLocalGames();
    void ReadSome();
    void Fetch();
    template <typename Call>
    Promise<> Load(const Call& call, int& answered);
    Promise<> LoadGames();
    Promise<> LoadTournaments();
    void Take(const MyGamesCompactReplySignal& reply);
    void Take(const CompactGame& game, int question);
    void Take(const KoTournamentsReplySignal& reply);
    void AddGamesOfTournaments();
    void SortOnlineGames();
    void ListTournaments(std::vector<GameRow>& rows, DateTime now) const;
    const ListedTournament* TournamentOf(const Guid& gameId) const;
    void UpdateRows();
    /// The rows and the menu's badge, which counts what the tabs do.
    void ShowChange();
    void KeepTime();

    ListedGame* Find(const QString& id);
    void Drop(const QString& id);
    void RemoveLocal(const ListedGame& game);
    bool IsOnScreen() const { return tweener_.Current() == "Enter"; }
    void PutAway(const Guid& gameId);
    Promise<> Reply(const Guid& invitation, bool accept);
    void Surrender(const Guid& gameId);
    void Claim(const ListedGame& game);

    Tweener tweener_;
    RecordList<GameRow> rows_;
    std::vector<ListedGame> local_;
    std::vector<ListedGame> online_;
    std::vector<ListedTournament> tournaments_;
    /// Files that are still to be read.
    QStringList files_;
    FrameTask reading_;
    FrameTask clock_;
    bool isLoading_ = false;
    QString problem_;
    /// The tab on the screen, unless it is the usual one.
    std::optional<Tab> tab_;
    Guid next_;
    Guid focused_;
    Visit question_;
    int lastQuestion_ = 0;
    /// The last one whose answer is shown.
    int answeredGames_ = 0;
    int answeredTournaments_ = 0;
    Visit update_;
    Visit count_;
    FrameTask answer_;
    bool updatesAgain_ = false;
};

}  // namespace ulvar
