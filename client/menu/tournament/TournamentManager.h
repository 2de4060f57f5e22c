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

/// A place in a tournament that has not begun, and who has it.
struct TournamentPlace {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person MEMBER Player)
    Q_PROPERTY(QString state MEMBER State)
    Q_PROPERTY(bool removable MEMBER IsRemovable)

public:
    Person Player;
    /// accepted, invited, or placed by the user, who has not asked them yet
    QString State;
    bool IsRemovable = false;
    bool operator==(const TournamentPlace&) const = default;
};

/// A friend who can be invited, or has never played this game. Only those in sight are described.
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

/// The page of a knockout tournament: a new one, its players until it starts, and then its matches. The platform knows
/// it all; after each step the page shows what that says.
class TournamentManager : public Manager, public ports::MenuPage, public ports::TournamentManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(int stage READ CurrentStage NOTIFY changed)
    Q_PROPERTY(QString host READ Host NOTIFY changed)
    Q_PROPERTY(QStringList facts READ Facts NOTIFY changed)
    // A new one
    Q_PROPERTY(ulvar::Counter* fewest READ Fewest CONSTANT)
    Q_PROPERTY(ulvar::Counter* most READ Most CONSTANT)
    Q_PROPERTY(bool forAll READ IsOpenToAll NOTIFY changed)
    Q_PROPERTY(ulvar::GameSettings* settings READ Settings CONSTANT)
    Q_PROPERTY(QList<ulvar::SettingRow> summary READ Summary NOTIFY changed)
    // Its players
    Q_PROPERTY(QString count READ Count NOTIFY changed)
    Q_PROPERTY(int placeCount READ PlaceCount NOTIFY changed)
    Q_PROPERTY(bool invites READ MayInvite NOTIFY changed)
    Q_PROPERTY(QAbstractItemModel* friends READ Friends CONSTANT)
    Q_PROPERTY(QString hint READ Hint NOTIFY changed)
    Q_PROPERTY(QString wayOut READ WayOut NOTIFY changed)
    Q_PROPERTY(QString commit READ Commit NOTIFY changed)
    Q_PROPERTY(bool canCommit READ CanCommit NOTIFY changed)
    // Its matches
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
    /// Nobody is at a free one.
    Q_INVOKABLE ulvar::TournamentPlace placeAt(int index) const;
    bool MayInvite() const { return RoleOfUser() != Role::None; }
    QAbstractItemModel* Friends() { return &friends_; }
    QString Hint() const;
    QString WayOut() const;
    QString Commit() const;
    bool CanCommit() const;

    const QVariantList& Rounds() const { return rounds_; }
    /// The round and the place of the user's latest one.
    QPointF OwnMatch() const;
    BracketPlayer Winner() const { return Describe(bracket_.Winner()); }
    Q_INVOKABLE int firstBelow(int round, double place) const { return bracket_.FirstBelow(round, place); }
    /// None beyond the last one.
    Q_INVOKABLE QVariant match(int round, int index) const;

    Q_INVOKABLE void openToAll(bool isOpen);
    Q_INVOKABLE void create();
    /// Gives a friend a free place. Nobody is asked before the invitations are sent.
    Q_INVOKABLE void place(const QString& id);
    /// Takes a friend's place back, or a player out of the tournament.
    Q_INVOKABLE void remove(const QString& id);
    Q_INVOKABLE void go();
    Q_INVOKABLE void goOut();
    Q_INVOKABLE void back();

Q_SIGNALS:
    void changed();

private:
    enum class Role { None, Invited, Member, Host };
    Role RoleOfUser() const;

    void Reset();
    /// Never more players at the start than in all.
    void KeepOrder();
    void Show(const std::optional<KoTournament>& tournament);
    /// Everything anew, as the platform has it. What has gone wrong before is said then, unless there is a better
    /// reason: the tournament itself may be gone.
    void Load(const char* trouble = nullptr);
    void ExplainFailure(const char* trouble);
    void LoadFriends();
    void Update();
    /// With all who are to be invited.
    int PlayerCount() const;
    bool MayRemove(const Participant& member) const;
    Person PersonOf(const Participant& member) const;
    BracketPlayer Describe(BracketPlayer player) const;
    QVariantList DescribeRounds() const;
    bool IsShown(const Guid& id) const { return isOpen_ && tournament_ && tournament_->Id == id; }

    /// Asks the platform for a change of the tournament, and says so when that fails.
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
    /// What the platform calls its players.
    std::unordered_map<Guid, IdNamePicTuple> names_;
    /// All friends, with or without a place.
    std::vector<TournamentFriend> known_;
    /// Why there are none.
    const char* noFriends_ = "Generic/Loading";
    /// Friends who have a place and don't know it yet.
    std::vector<Guid> placed_;
    RecordList<TournamentFriend, Guid> friends_{[](const TournamentFriend& row) { return row.Info->HalvexAccountID; }};
    Bracket bracket_;
    /// Each box on the page looks into them.
    QVariantList rounds_;

    bool isOpen_ = false;
    Visit question_{&CurrentVisit()};
};

}  // namespace ulvar
