#pragma once

#include "client/menu/people/Person.h"
#include "rules/protocol/CompetitionRecords.h"

#include <QList>

namespace ulvar {

/// Somebody in a match, or nobody yet.
struct BracketPlayer {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person READ Described)
    Q_PROPERTY(bool there MEMBER IsThere)
    Q_PROPERTY(bool won MEMBER HasWon)
    Q_PROPERTY(bool lost MEMBER HasLost)

public:
    Person Described() const { return Player ? *Player : Person(); }

    Guid Id;
    /// Known of those in sight only: there may be thousands.
    std::shared_ptr<const Person> Player;
    bool IsThere = false;
    bool HasWon = false;
    bool HasLost = false;
    bool operator==(const BracketPlayer&) const = default;
};

/// A match and its place. A row is as high as a match of the first round, and places are those of its middle.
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
    /// Of the matches whose winners meet here.
    double First = 0;
    double Last = 0;
    /// The one that the user has won to come here; -1 for none.
    double OwnFrom = -1;
    /// The user plays or has played here.
    bool IsOwn = false;
    /// The user plays here now.
    bool IsCurrent = false;
    bool operator==(const BracketMatch&) const = default;
};

/// All matches of a knockout tournament, those still to come among them. Each stands before the one to which its winner
/// goes on, so that no lines cross.
class Bracket {
public:
    Bracket() = default;
    Bracket(const KoTournament& tournament, const Guid& account);

    const std::vector<std::vector<BracketMatch>>& Rounds() const { return rounds_; }
    /// The first match of a round that reaches below a place, with all that leads to it.
    int FirstBelow(int round, double place) const;
    /// Of the whole tournament; nobody before its end.
    const BracketPlayer& Winner() const { return winner_; }

private:
    std::vector<std::vector<BracketMatch>> rounds_;
    BracketPlayer winner_;
};

}  // namespace ulvar
