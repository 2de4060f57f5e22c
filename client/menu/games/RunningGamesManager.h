#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/games/GameEnds.h"
#include "client/menu/games/Invitations.h"
#include "client/ports/menu/Start.h"

#include <QStringList>

namespace ulvar {

/// The list of running games: the games on this device's disk, and the games and invitations on the platform.
class RunningGamesManager : public Manager, public ports::MenuPage, public ports::OnlinePlayManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(QAbstractItemModel* games READ Games CONSTANT)
    Q_PROPERTY(QVariantList tabs READ Tabs NOTIFY changed)
    Q_PROPERTY(int tab READ CurrentTab NOTIFY changed)
    /// How often the user has been led to a game. Each time the focus begins there.
    Q_PROPERTY(int arrivals MEMBER arrivals_ NOTIFY changed)
    Q_PROPERTY(bool online READ IsOnline NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(QString problem READ Problem NOTIFY changed)
    Q_PROPERTY(bool showsMoves READ ShowsMoves NOTIFY changed)

public:
    RunningGamesManager();

    Tweener* Page() override { return &tweener_; }
    void Open() override { OpenAt(std::exchange(next_, {})); }
    /// Opens the list with this game marked, on the tab that contains it. An online game is loaded for that.
    void OpenAt(const Guid& focusedGame);

    QAbstractItemModel* Games() { return &rows_; }
    /// The tabs of the list, each with the number of its games and of those that wait for the user.
    QVariantList Tabs() const;
    int CurrentTab() const;
    /// Whether the list can contain online games.
    bool IsOnline() const { return PlatformGames::AreOffered(); }
    bool IsLoading() const { return online_.IsLoading(); }
    /// Why online games may be missing in the list.
    QString Problem() const { return ChosenTab() == Tab::Local ? QString() : online_.Problem(); }
    /// Whether the other players' latest moves are played again when the user opens an online game.
    bool ShowsMoves() const;

    void AddGameForDebugging(const GamePtr& game) override;
    void RemoveGame(const Guid& gameId) override { online_.Remove(gameId); }
    void Update() override { online_.Update(); }
    Promise<> Loading() const override { return online_.Loading(); }
    void UpdateGame(const Guid& gameId) override { online_.UpdateGame(gameId); }
    void Mark(const Guid& gameId) override;
    void CountInvitations() override { online_.LoadTournaments(); }
    std::vector<ports::GameInvitation> InvitationsOf(const std::vector<Guid>& people) const override {
        return Invitations::ToGamesOf(people, online_);
    }
    Promise<Guid> AcceptInvitation(const Guid& gameId) override { return Invitations::Accept(gameId, online_); }
    void TellUnlessOver(const Guid& gameId, const char* problem) override { ends_.TellUnlessOver(gameId, problem); }
    void OpenNextAt(const Guid& gameId, bool isLocal) override;
    void OpenNextAtGamesOf(GameType type) override;

    Q_INVOKABLE void chooseTab(int index);
    Q_INVOKABLE void showMoves(bool show);
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void open(const QString& id);
    /// Does what the row's button says: surrender, claim, putAway or remove.
    Q_INVOKABLE void act(const QString& id);
    Q_INVOKABLE void answer(const QString& id, bool accept);

Q_SIGNALS:
    /// The list opens. Its games may still have to be loaded.
    void opens();
    /// The list has opened, and the user is led to this row.
    void led(int row);

private:
    enum class Tab { Ranked, Casual, Local, Tournament, Event };
    struct Contents {
        int Games = 0;
        /// Games that wait for a move or an answer of the user.
        int Waiting = 0;
    };

    static Tab TabOf(GameType type);
    static Tab TabOf(const ListedGame& game) { return TabOf(game.Game.GameType); }
    std::vector<Tab> ShownTabs() const;
    /// The tab that the user has chosen last.
    Tab UsualTab() const;
    Tab ChosenTab() const { return tab_.value_or(UsualTab()); }
    Contents In(Tab tab) const;
    void TurnToFocused();
    void ShowWhatWaits();

    void ReadLocalGames();
    void ReadSome();
    void ListTournaments(std::vector<GameRow>& rows, DateTime now) const;
    void UpdateRows();
    /// Updates the rows and the menu's badge, which shows how many games wait for the user.
    void ShowChange();
    void KeepTime();

    const ListedGame* Find(const QString& id) const;
    void RemoveLocal(const ListedGame& game);
    void AskToClaim(const ListedGame& game);
    bool IsOnScreen() const { return tweener_.Current() == "Enter"; }

    Tweener tweener_;
    PlatformGames online_;
    GameEnds ends_{online_, tweener_};
    RecordList<GameRow> rows_;
    std::vector<ListedGame> local_;
    /// The files of local games that are still to be read.
    QStringList files_;
    FrameTask reading_;
    FrameTask clock_;
    /// Whether the list has opened, and the user hasn't been led to a game in it yet.
    bool isOpening_ = false;
    /// The tab on the screen; nothing if it is the usual one.
    std::optional<Tab> tab_;
    /// Where the list opens next time, if not at the usual tab.
    std::optional<Tab> nextTab_;
    Guid next_;
    int arrivals_ = 0;
    /// The game with the mark: the one to which the user was led, or a newer one.
    Guid focused_;
};

}  // namespace ulvar
