#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/foundation/widgets/Counter.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/newgame/GameSettings.h"
#include "client/menu/tournament/Bracket.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Platform.h"
#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/GeneralSignals.h"

#include <QPointF>
#include <QVariantList>
#include <unordered_map>

namespace ulvar {

/// A place in a tournament that has not begun, with its player.
struct TournamentPlace {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person MEMBER Player)
    Q_PROPERTY(QString state MEMBER State)
    Q_PROPERTY(bool removable MEMBER IsRemovable)

public:
    Person Player;
    /// accepted, invited, or placed for a friend whom the user has still to invite. Empty for a free place.
    QString State;
    bool IsRemovable = false;
    bool operator==(const TournamentPlace&) const = default;
};

/// A friend in the list beside a tournament's players. Only friends who have played this game can be invited. A
/// friend's name and picture are made when the row comes into sight.
struct TournamentFriend {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person READ Describe)
    Q_PROPERTY(bool plays READ Plays)

public:
    Person Describe() const;
    bool Plays() const;

    std::shared_ptr<const FriendInfo> Info;
    bool operator==(const TournamentFriend&) const = default;
};

/// The page of a knockout tournament: the form for a new one, the list of players until it starts, and then the
/// matches. After each step the tournament is loaded from the platform.
class TournamentManager : public Manager, public ports::MenuPage, public ports::TournamentManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(int stage READ CurrentStage NOTIFY changed)
    Q_PROPERTY(QString host READ Host NOTIFY changed)
    Q_PROPERTY(QStringList facts READ Facts NOTIFY changed)
    // A new tournament
    Q_PROPERTY(ulvar::Counter* fewest READ Fewest CONSTANT)
    Q_PROPERTY(ulvar::Counter* most READ Most CONSTANT)
    Q_PROPERTY(bool forAll READ IsOpenToAll NOTIFY changed)
    Q_PROPERTY(ulvar::GameSettings* settings READ Settings CONSTANT)
    Q_PROPERTY(QList<ulvar::SettingRow> summary READ Summary NOTIFY changed)
    // The players before the start
    Q_PROPERTY(QString count READ Count NOTIFY changed)
    Q_PROPERTY(int placeCount READ PlaceCount NOTIFY changed)
    Q_PROPERTY(bool invites READ MayInvite NOTIFY changed)
    Q_PROPERTY(QAbstractItemModel* friends READ Friends CONSTANT)
    Q_PROPERTY(QString hint READ Hint NOTIFY changed)
    Q_PROPERTY(QString wayOut READ WayOut NOTIFY changed)
    Q_PROPERTY(QString commit READ Commit NOTIFY changed)
    Q_PROPERTY(bool canCommit READ CanCommit NOTIFY changed)
    // The matches
    Q_PROPERTY(QVariantList rounds READ Rounds NOTIFY changed)
    Q_PROPERTY(QPointF ownMatch READ OwnMatch NOTIFY changed)
    Q_PROPERTY(ulvar::BracketPlayer winner READ Winner NOTIFY changed)

public:
    enum Stage { New, Players, Matches };
    Q_ENUM(Stage)

    TournamentManager();

    void Init(const std::optional<KoTournament>& tournament) override;
    Guid HostedTournament() const override;

    Tweener* Page() override { return &tweener_; }
    void Open() override { isOpen_ = true; }
    void Leave() override { isOpen_ = false; }
    int CurrentStage() const;
    QString Host() const;
    QStringList Facts() const;

    Counter* Fewest() { return &fewest_; }
    Counter* Most() { return &most_; }
    bool IsOpenToAll() const { return isOpenToAll_; }
    GameSettings* Settings() { return &settings_; }
    QList<SettingRow> Summary() const;

    QString Count() const;
    int PlaceCount() const;
    /// The place with this index. The player of a free place has no id.
    Q_INVOKABLE ulvar::TournamentPlace placeAt(int index) const;
    bool MayInvite() const { return RoleOfUser() != Role::None; }
    QAbstractItemModel* Friends() { return &friends_; }
    QString Hint() const;
    QString WayOut() const;
    QString Commit() const;
    bool CanCommit() const;

    const QVariantList& Rounds() const { return rounds_; }
    /// The round and the place of the user's latest match.
    QPointF OwnMatch() const;
    BracketPlayer Winner() const { return Describe(bracket_.Winner()); }
    Q_INVOKABLE int firstBelow(int round, double place) const { return bracket_.FirstBelow(round, place); }
    /// The match with this index in a round. Invalid when there is none.
    Q_INVOKABLE QVariant match(int round, int index) const;

    Q_INVOKABLE void openToAll(bool isOpen);
    Q_INVOKABLE void create();
    /// Gives a friend a free place. The friend is asked only when the user sends the invitations.
    Q_INVOKABLE void place(const QString& id);
    /// Takes back the place of a friend who hasn't been invited, or removes a player from the tournament.
    Q_INVOKABLE void remove(const QString& id);
    Q_INVOKABLE void go();
    Q_INVOKABLE void goOut();
    Q_INVOKABLE void back();

private:
    enum class Role { None, Invited, Member, Host };
    Role RoleOfUser() const;

    void Reset();
    /// Keeps the smallest number of players from exceeding the largest one.
    void KeepOrder();
    static void LookInList();
    void Show(const std::optional<KoTournament>& tournament);
    /// Loads the tournament from the platform. After a failed action `trouble` is the term of its message, which is
    /// shown once the tournament has come. If the tournament is gone, another message says so.
    void Load(const char* trouble = nullptr);
    void ExplainFailure(const char* trouble);
    void LoadFriends();
    void Update();
    /// The number of players, including friends who have still to be invited.
    int PlayerCount() const;
    bool MayRemove(const Participant& member) const;
    Person PersonOf(const Participant& member) const;
    BracketPlayer Describe(BracketPlayer player) const;
    QVariantList DescribeRounds() const;
    bool IsShown(const Guid& id) const { return isOpen_ && tournament_ && tournament_->Id == id; }

    /// Asks the platform to change the tournament, and tells the user if that fails.
    template <class Sent>
    Promise<> Change(const HubCall<Sent, EmptySignal>& call, const Sent& signal, const char* failure);
    void SendInvitations();
    void Start();
    void Join();
    void Answer(bool accept);
    void Kick(const Guid& player, const QString& name);
    void Cancel();
    void LookFromOutside();

    Tweener tweener_;
    Counter fewest_;
    Counter most_;
    bool isOpenToAll_ = false;
    GameSettings settings_;

    std::optional<KoTournament> tournament_;
    /// The players' names and pictures, as the platform has told them.
    std::unordered_map<Guid, IdNamePicTuple> names_;
    /// All friends of the user, with or without a place in the tournament.
    std::vector<TournamentFriend> known_;
    /// The term that says why the list of friends is empty.
    const char* noFriends_ = "Generic/Loading";
    /// Friends to whom the user has given a place, but not yet an invitation.
    std::vector<Guid> placed_;
    RecordList<TournamentFriend, Guid> friends_{[](const TournamentFriend& row) { return row.Info->HalvexAccountID; }};
    Bracket bracket_;
    /// The rounds' names and lengths for QML. They are made only once, because every match on the page reads them.
    QVariantList rounds_;

    bool isOpen_ = false;
    /// Whether the user has asked to leave or to cancel the tournament. If it is gone then, nobody has to say why.
    bool isLeaving_ = false;
    Visit question_{&CurrentVisit()};
};

}  // namespace ulvar
