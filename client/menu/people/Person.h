#pragma once

#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/LobbyRecords.h"

#include <QObject>
#include <QStringList>

namespace ulvar {

/// Somebody with an account, as lists and profiles show them.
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
    /// Empty for users who have still to choose one.
    QString Name;
    /// Below the name: what a friendship waits for, or when they were online last. Lists may say something else.
    QString Line;
    /// own, or friend for anybody else
    QString Role;
    /// What their picture consists of; -1 when nobody knows.
    QStringList Elements;
    int Rank = -1;
    /// What they play on the platform, by the prefixes of those games.
    QStringList Games;
    bool IsOnline = false;
    /// They want to be the user's friend.
    bool AsksUser = false;
    /// Of those who were searched for: the user can ask them.
    bool IsStranger = false;

    static Person From(const FriendInfo& info);
    static Person From(const HalvexAccountInfo& info);
    /// The line says what matters to those who look for players.
    static Person From(const LobbyPlayer& player);
    /// What others are called. New accounts have no name yet.
    static QString NameFrom(const Text& name);
    bool operator==(const Person&) const = default;
};

/// How long ago somebody was online, in words.
QString LastOnlineText(DateTime lastOnline, DateTime now);

}  // namespace ulvar
