#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/End.h"
#include "client/ports/menu/Games.h"

#include <set>

namespace ulvar {

/// A player's column in the ranking.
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
    /// 1 for the winner. Players with equal points share it.
    int Place = 1;
    int Seat = 0;
    int Kind = -1;
    QString Name;
    QStringList AvatarElements;
    int AvatarRank = 0;
    int Faction = -1;
    int Total = 0;
    /// By category.
    QList<int> Points;
    /// What is left of the turn time, online only; at the end, that somebody gave up.
    QString Time;
    /// Somebody whom the user can add as a friend.
    bool Stranger = false;
    bool operator==(const RankingColumn&) const = default;
};

/// Who has how many points and from where, best first: during the game as if it ended now, in the end for good.
class ScoringBoardPanelManager : public GamePanel<ports::ScoringBoardPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool over READ IsOver NOTIFY changed)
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

    bool IsOver() const { return shown_.IsOver && !shown_.GoesOn; }
    /// Of a scenario: then nobody has won.
    bool IsLost() const { return !shown_.WhyLost.isEmpty(); }
    QList<RankingColumn> Columns() const { return shown_.Columns; }
    /// What the rows are called. Only scenarios have the last one.
    QStringList Categories() const;
    static QStringList Signs();
    int Chosen() const { return shown_.Chosen; }

    Q_INVOKABLE void choose(int category);
    Q_INVOKABLE void addFriend(int seat);
    Q_INVOKABLE void showProfile(int seat);

private:
    struct Picture {
        bool IsOver = false;
        bool GoesOn = false;
        bool IsScenario = false;
        QStringList WhyLost;
        bool IsAuction = false;
        QList<RankingColumn> Columns;
        int Chosen = -1;
        /// What the game has made of the user's.
        QString Rating;
        bool HasNextGame = false;
        /// To another game with the same people.
        std::optional<ports::GameInvitation> Invitation;
        bool operator==(const Picture&) const = default;
    };
    bool Renew() override;
    Picture Draw() const;
    void Choose(int category);
    /// Puts what can be done after the game into the bar, or how the scenario stands.
    void ShowInBar();
    /// The result, and the ways on from a game that is over.
    ports::ActionBar::Selection WhatFollows();
    void Quit();
    void CloseOnlineGame(const Game& game);
    void LoadFriends();

    Picture shown_;
    FrameTask ticking_;

    std::vector<Guid> order_;
    int chosen_ = -1;
    bool keepReplay_ = true;
    std::set<Guid> friends_;
};

}  // namespace ulvar
