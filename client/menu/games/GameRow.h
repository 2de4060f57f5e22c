#pragma once

#include "client/elements/Minimap.h"
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/GameSummary.h"

#include <QDateTime>
#include <QList>

namespace ulvar {

/// Somebody who plays a listed game.
struct ListedPlayer {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(QString faction MEMBER Faction)
    Q_PROPERTY(int score MEMBER Score)
    Q_PROPERTY(bool gaveUp MEMBER GaveUp)
    Q_PROPERTY(QString role MEMBER Role)
    Q_PROPERTY(QStringList elements MEMBER Elements)
    Q_PROPERTY(int rank MEMBER Rank)
    Q_PROPERTY(bool current MEMBER IsCurrent)

public:
    QString Name;
    /// Of the home planet; -1 before a faction has been chosen.
    int Kind = -1;
    int Seat = 0;
    /// Its sign.
    QString Faction;
    int Score = 0;
    bool GaveUp = false;
    /// own, guest, computer or friend
    QString Role;
    /// What the person's picture consists of; -1 when nobody knows.
    QStringList Elements;
    int Rank = -1;
    /// It is their move.
    bool IsCurrent = false;
    bool operator==(const ListedPlayer&) const = default;
};

/// One game in the list of running games, in words and pictures.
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
    /// can: the user is awaited; cannot: somebody's time is up; soft: it is over.
    QString Tone;
    /// Of a scenario.
    int Stars = 0;
    QString Clock;
    QString Detail;
    /// When a local game was played last.
    QString Saved;
    QList<ListedPlayer> Players;
    BoardSummary Board;
    /// What can be done beside opening it: answer, surrender, claim, putAway, remove or nothing. Those of a tournament
    /// are on its own page.
    QString Action;
    /// The user was sent to this one.
    bool IsFocused = false;
    /// Of a tournament, in place of players.
    QStringList Facts;
    /// The game belongs to the tournament above it.
    bool IsNested = false;
    bool operator==(const GameRow&) const = default;
};

/// A game as the list knows it.
struct ListedGame {
    CompactGame Game;
    /// Of a local game: the name of its file.
    QString File;
    bool IsInvitation = false;
    /// Only the user's tournaments have it.
    bool IsOfTournament = false;
    /// Counts those that were asked about games. Answers can overtake each other.
    int Question = 0;
    /// Of a local game.
    QDateTime Saved;
    /// Made once, because rows are compared.
    BoardSummary Board;

    explicit ListedGame(CompactGame game, QString file = {}, bool isInvitation = false);
    ListedGame(const LocalGameSummary& game, const QString& file, const QDateTime& saved = {});
    bool IsLocal() const { return !File.isEmpty(); }
    /// Among all rows.
    QString Id() const { return IsLocal() ? File : QString::fromStdString(Game.Id.ToString()); }
    bool IsAwaited(const Guid& account) const;
};

/// All players, in the order that only the state of the game knows.
std::vector<Guid> SeatsOf(const ListedGame& game);
/// Who wanted the game first. Empty where only the platform knows.
Guid InviterOf(const ListedGame& game, const Guid& account);

/// Without the seats that computers have taken.
int CountPeople(const CompactGame& game);

/// Whether a tournament waits for somebody's answer.
bool IsInvitedTo(const KoTournament& tournament, const Guid& account);

/// A knockout tournament as the list knows it.
struct ListedTournament {
    explicit ListedTournament(KoTournament tournament, const Guid& account);
    KoTournament Tournament;
    GameRow Row;
    /// The user's latest game there.
    std::optional<CompactGame> Game;
    bool IsParticipant = false;
};

/// `now` is the platform's time.
GameRow Describe(const ListedGame& game, const Guid& account, DateTime now);

}  // namespace ulvar
