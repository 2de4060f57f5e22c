#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/games/GameRow.h"
#include "rules/protocol/StoredGameRecords.h"

namespace ulvar {

/// A finished online game whose replay the platform has kept.
struct ReplayRow {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(QString start MEMBER Start)
    Q_PROPERTY(QString end MEMBER End)
    Q_PROPERTY(QList<ulvar::ListedPlayer> players MEMBER Players)
    Q_PROPERTY(bool removable MEMBER IsRemovable)

public:
    QString Id;
    QString Start;
    QString End;
    QList<ListedPlayer> Players;
    bool IsRemovable = false;
    bool operator==(const ReplayRow&) const = default;
};

/// The replays on a player's profile. A click on a replay plays it.
class ReplaysManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(QAbstractItemModel* replays READ Replays CONSTANT)
    /// Why the list is empty.
    Q_PROPERTY(QString line MEMBER line_ NOTIFY changed)

public:
    ReplaysManager() : rows_([](const ReplayRow& row) { return row.Id; }) {}

    QAbstractItemModel* Replays() { return &rows_; }
    void Load(const Guid& account);
    /// Lists these replays. On the own profile the user can remove them.
    void Show(const std::vector<GameReplayData>& replays, bool isOwnProfile);

    Q_INVOKABLE void play(const QString& id);
    Q_INVOKABLE void remove(const QString& id);

private:
    void SetLine(const QString& line);
    void Drop(const QString& id);

    RecordList<ReplayRow> rows_;
    QString line_;
};

}  // namespace ulvar
