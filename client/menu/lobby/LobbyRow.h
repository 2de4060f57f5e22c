#pragma once

#include "rules/protocol/LobbyRecords.h"

#include <QObject>
#include <QStringList>

namespace ulvar {

struct LobbyRow {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString kind MEMBER Kind)
    Q_PROPERTY(QStringList seats MEMBER Seats)
    Q_PROPERTY(QStringList signs MEMBER Signs)
    Q_PROPERTY(bool invited MEMBER IsInvited)

public:
    QString Id;
    QString Name;
    QString Kind;
    /// Who sits on each seat: own, friend, computer, other or nobody.
    QStringList Seats;
    /// Signs that say for whom the lobby is, and some of its rules.
    QStringList Signs;
    bool IsInvited = false;

    static LobbyRow From(const CompactLobby& lobby);
    bool operator==(const LobbyRow&) const = default;
};

}  // namespace ulvar
