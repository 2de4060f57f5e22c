#pragma once

#include "client/elements/Minimap.h"
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/GameSummary.h"

#include <QDateTime>
#include <QList>

namespace ulvar {

struct ListedPlayer {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(int faction MEMBER Faction)
    Q_PROPERTY(int score MEMBER Score)
    Q_PROPERTY(bool gaveUp MEMBER GaveUp)
    Q_PROPERTY(QString role MEMBER Role)
    Q_PROPERTY(QStringList elements MEMBER Elements)
    Q_PROPERTY(int rank MEMBER Rank)
    Q_PROPERTY(bool current MEMBER IsCurrent)

public:
    QString Name;
    int Seat = 0;
    /// The number for `Factions.profile`, which has no profile for a player without a faction.
    int Faction = -1;
    int Score = 0;
    bool GaveUp = false;
    /// One of own, guest, computer and friend.
    QString Role;
    /// The parts of the player's picture, and the rank on its rim; -1 if the rank is unknown.
    QStringList Elements;
    int Rank = -1;
    bool IsCurrent = false;
    bool operator==(const ListedPlayer&) const = default;
};

struct GameRow {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString tone MEMBER Tone)
    Q_PROPERTY(int stars MEMBER Stars)
    Q_PROPERTY(QString clock MEMBER Clock)
    Q_PROPERTY(QString detail MEMBER Detail)
    Q_PROPERTY(QString saved MEMBER Saved)
    Q_PROPERTY(QList<ulvar::ListedPlayer> players MEMBER Players)
    Q_PROPERTY(ulvar::BoardSummary board MEMBER Board)
    Q_PROPERTY(QString action MEMBER Action)
    Q_PROPERTY(bool focused MEMBER IsFocused)
    Q_PROPERTY(QStringList facts MEMBER Facts)
    Q_PROPERTY(bool nested MEMBER IsNested)

public:
    QString Id;
    QString Title;
    /// The theme's color for the title. can: the user has to move; cannot: a player's time is up; soft: the game is
    /// over.
    QString Tone = "text";
    /// The level of a scenario; 0 for other games.
    int Stars = 0;
    QString Clock;
    QString Detail;
    /// When a local game was saved last.
    QString Saved;
    QList<ListedPlayer> Players;
    BoardSummary Board;
    /// What the row's button does: answer, surrender, claim, putAway, remove, or nothing if it is empty. A tournament's
    /// buttons are on its own page.
    QString Action;
    /// Whether the user was led to this game.
    bool IsFocused = false;
    /// Facts about a tournament. Its row shows them in the place of players.
    QStringList Facts;
    /// Whether the game belongs to the tournament in the row above it.
    bool IsNested = false;
    bool operator==(const GameRow&) const = default;
};

/// A game in the list of running games, before it is put into words.
struct ListedGame {
    CompactGame Game;
    /// The name of a local game's file; empty for an online game.
    QString File;
    bool IsInvitation = false;
    /// Whether the game is known only from one of the user's tournaments.
    bool IsOfTournament = false;
    QDateTime Saved;
    /// The summary is made only once per game, because rows are compared with each other.
    BoardSummary Board;

    explicit ListedGame(CompactGame game, QString file = {}, bool isInvitation = false);
    ListedGame(const LocalGameSummary& game, const QString& file, const QDateTime& saved = {});
    bool IsLocal() const { return !File.isEmpty(); }
    /// The id of the game's row, which no other row has.
    QString Id() const { return IsLocal() ? File : QString::fromStdString(Game.Id.ToString()); }
    bool IsAwaited(const Guid& account) const;
};

/// All players of the game. They are in the order of their seats if the state of the game is known.
std::vector<Guid> SeatsOf(const ListedGame& game);
/// The player who has invited the user. Empty if only the platform knows.
Guid InviterOf(const ListedGame& game, const Guid& account);

/// The players whose seats no computer has taken.
std::vector<Guid> PeopleOf(const CompactGame& game);
/// Whether a computer has taken this account's seat.
bool HasLeft(const CompactGame& game, const Guid& account);

bool IsInvitedTo(const KoTournament& tournament, const Guid& account);

struct ListedTournament {
    explicit ListedTournament(KoTournament tournament, const Guid& account);
    KoTournament Tournament;
    GameRow Row;
    /// The user's latest game in the tournament.
    std::optional<CompactGame> Game;
    bool IsParticipant = false;
};

/// Describes a game in a row. `now` is the platform's time.
GameRow Describe(const ListedGame& game, const Guid& account, DateTime now);

}  // namespace ulvar
