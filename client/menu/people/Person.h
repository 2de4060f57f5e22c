#pragma once

#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/LobbyRecords.h"

#include <QObject>
#include <QStringList>

namespace ulvar {

/// A person with an account, as lists and profiles show it.
struct Person {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString line MEMBER Line)
    Q_PROPERTY(QString role MEMBER Role)
    Q_PROPERTY(QStringList elements MEMBER Elements)
    Q_PROPERTY(int rank MEMBER Rank)
    Q_PROPERTY(QStringList games MEMBER Games)
    Q_PROPERTY(bool online MEMBER IsOnline)
    Q_PROPERTY(bool asks MEMBER AsksUser)
    Q_PROPERTY(bool stranger MEMBER IsStranger)

public:
    QString Id;
    /// Empty only for a user who has still to choose a name.
    QString Name;
    /// The line below the name: when the person was online last, or what a friendship waits for. Lists may replace it.
    QString Line;
    /// own for the user, friend for everybody else.
    QString Role;
    /// The parts of the person's picture, and the rank on its rim; -1 if the rank is unknown.
    QStringList Elements;
    int Rank = -1;
    /// The games that the person plays on the platform, by their prefixes.
    QStringList Games;
    bool IsOnline = false;
    /// Whether the person has asked to be the user's friend.
    bool AsksUser = false;
    /// Whether the user can ask the person to be friends. Only set in the results of a search.
    bool IsStranger = false;

    static Person From(const FriendInfo& info);
    static Person From(const HalvexAccountInfo& info);
    /// Describes a player in the list for lobbies. The line says whether the player looks for a game.
    static Person From(const LobbyPlayer& player);
    /// The name under which a person is shown to others. An account without a name is called unknown.
    static QString NameFrom(const Text& name);
    bool operator==(const Person&) const = default;
};

QString LastOnlineText(DateTime lastOnline, DateTime now);

}  // namespace ulvar
