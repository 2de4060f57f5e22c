#pragma once

#include "client/menu/people/Person.h"
#include "rules/protocol/CompetitionRecords.h"

#include <QList>

namespace ulvar {

/// One of the two players of a match, or a place that is still free.
struct BracketPlayer {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person READ Described)
    Q_PROPERTY(bool there MEMBER IsThere)
    Q_PROPERTY(bool won MEMBER HasWon)
    Q_PROPERTY(bool lost MEMBER HasLost)

public:
    Person Described() const { return Player ? *Player : Person(); }

    Guid Id;
    /// The player's name and picture. They are made only for matches in sight, because there may be thousands.
    std::shared_ptr<const Person> Player;
    bool IsThere = false;
    bool HasWon = false;
    bool HasLost = false;
    bool operator==(const BracketPlayer&) const = default;
};

/// A match of a tournament, with its place on the screen. Places are measured in rows, which are as high as a match of
/// the first round. A match's place is that of its middle.
struct BracketMatch {
    Q_GADGET
    Q_PROPERTY(QList<ulvar::BracketPlayer> players MEMBER Players)
    Q_PROPERTY(double place MEMBER Place)
    Q_PROPERTY(double first MEMBER First)
    Q_PROPERTY(double last MEMBER Last)
    Q_PROPERTY(double ownFrom MEMBER OwnFrom)
    Q_PROPERTY(bool own MEMBER IsOwn)
    Q_PROPERTY(bool current MEMBER IsCurrent)

public:
    QList<BracketPlayer> Players;
    double Place = 0;
    /// The places of the first and the last match whose winners meet in this match.
    double First = 0;
    double Last = 0;
    /// The place of the match that the user has won to come here; -1 if there is none.
    double OwnFrom = -1;
    /// Whether the user plays or has played in this match.
    bool IsOwn = false;
    /// Whether the match is running and the user plays in it.
    bool IsCurrent = false;
    bool operator==(const BracketMatch&) const = default;
};

/// All matches of a knockout tournament, also those that are still to come. Each round is in the order of the next one,
/// so that no lines between them cross.
class Bracket {
public:
    Bracket() = default;
    Bracket(const KoTournament& tournament, const Guid& account);

    const std::vector<std::vector<BracketMatch>>& Rounds() const { return rounds_; }
    /// The index of a round's first match that reaches below a place, together with its lines from the round before.
    int FirstBelow(int round, double place) const;
    /// The winner of the whole tournament; nobody before its end.
    const BracketPlayer& Winner() const { return winner_; }

private:
    std::vector<std::vector<BracketMatch>> rounds_;
    BracketPlayer winner_;
};

}  // namespace ulvar
