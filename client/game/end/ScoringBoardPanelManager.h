#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/End.h"
#include "client/ports/menu/Games.h"

#include <map>
#include <set>

namespace ulvar {

struct Standings;

struct RankingColumn {
    Q_GADGET
    Q_PROPERTY(int place MEMBER Place)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QStringList avatarElements MEMBER AvatarElements)
    Q_PROPERTY(int avatarRank MEMBER AvatarRank)
    Q_PROPERTY(int faction MEMBER Faction)
    Q_PROPERTY(int total MEMBER Total)
    Q_PROPERTY(QList<int> points MEMBER Points)
    Q_PROPERTY(QString time MEMBER Time)
    Q_PROPERTY(bool stranger MEMBER Stranger)

public:
    /// The player's place, 1 for the winner. Players with equal points share a place.
    int Place = 1;
    int Seat = 0;
    int Kind = -1;
    QString Name;
    QStringList AvatarElements;
    int AvatarRank = 0;
    int Faction = -1;
    int Total = 0;
    QList<int> Points;
    /// The time that the player has left, in online games only. After the end, the note that the player gave up.
    QString Time;
    /// Whether the user can add the player as a friend.
    bool Stranger = false;
    bool operator==(const RankingColumn&) const = default;
};

/// The ranking: how many points each player has, and from where, best first. During the game it counts as if the game
/// ended at once.
class ScoringBoardPanelManager : public GamePanel<ports::ScoringBoardPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(bool lost READ IsLost NOTIFY changed)
    Q_PROPERTY(QList<ulvar::RankingColumn> columns READ Columns NOTIFY changed)
    Q_PROPERTY(QStringList categories READ Categories NOTIFY changed)
    Q_PROPERTY(QStringList signs READ Signs CONSTANT)
    Q_PROPERTY(int chosen READ Chosen NOTIFY changed)

public:
    void SetScoreOrder(const std::vector<Guid>& bestFirst) override;
    void PlayAgain() override;
    void LinkToGame(const GamePtr& game) override;
    bool Show() override;
    void Hide() override;
    void Reset() override;

    /// The term of the title, which says whether the ranking is final.
    QString Title() const { return shown_.Title; }
    /// Whether a scenario has been lost, so that nobody has won.
    bool IsLost() const { return !shown_.WhyLost.isEmpty(); }
    QList<RankingColumn> Columns() const { return shown_.Columns; }
    /// The names of the rows. Only some scenarios have the last row.
    QStringList Categories() const;
    static QStringList Signs();
    int Chosen() const { return shown_.Chosen; }

    Q_INVOKABLE void choose(int category);
    Q_INVOKABLE void addFriend(int seat);
    Q_INVOKABLE void showProfile(int seat);

private:
    struct Picture {
        QString Title = "Scoring/IfOverNow";
        bool IsOver = false;
        bool HasScenarioPoints = false;
        QStringList WhyLost;
        bool IsAuction = false;
        QList<RankingColumn> Columns;
        int Chosen = -1;
        /// How the game has changed the user's rating, in words.
        QString Rating;
        /// The invitation to another game like this one.
        std::optional<ports::GameInvitation> Invitation;
        bool operator==(const Picture&) const = default;
    };
    bool Renew() override;
    Picture Draw();
    std::vector<Guid> BestFirst(const Game& game, const Standings& standings) const;
    void Choose(int category);
    /// Shows in the action bar what can be done after the game, or during the game how the scenario stands.
    void ShowInBar();
    /// The result of a game that is over, with buttons for what can follow.
    ports::ActionBar::Selection WhatFollows();
    /// An invitation to the very game that the user would order by playing this one again.
    std::optional<ports::GameInvitation> InvitationToGameLike(const Game& game);
    /// Accepts an invitation to the same game, or orders one. Resolves with its id.
    Promise<Guid> OrderAgain(const GamePtr& game, const UlvarAdditionalData& settings);
    void PlayOnlineAgain(const GamePtr& game, const UlvarAdditionalData& settings);
    void Quit();
    void CloseOnlineGame(const Game& game);
    void LoadFriends();

    Picture shown_;
    FrameTask ticking_;

    /// The order of the players at the end of the game `ordered_`. Another game may follow while the panel is open.
    std::vector<Guid> order_;
    Guid ordered_;
    int chosen_ = -1;
    bool keepReplay_ = true;
    std::set<Guid> friends_;
    /// The games to which the people of this one invite the user.
    std::map<Guid, Promise<GamePtr>> invited_;
    /// The online game that the user plays again, and the order for that. Empty once the user knows that it has failed.
    Guid rematchOf_;
    Promise<Guid> rematch_ = Rejected(Guid());
};

}  // namespace ulvar
