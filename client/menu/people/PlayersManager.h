#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "rules/protocol/LobbyRecords.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// A player in the list.
struct PlayerRow {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(QString name MEMBER Name)

public:
    QString Id;
    QString Name;
    bool operator==(const PlayerRow&) const = default;
};

/// The players on the platform, beside the global chat and in an open lobby, where a click invites them.
class PlayersManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QAbstractItemModel* players READ Players CONSTANT)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)

public:
    void Load();
    /// By name.
    const std::vector<LobbyPlayer>& All() const { return all_; }
    QAbstractItemModel* Players() { return &rows_; }
    bool IsLoading() const { return isLoading_; }

    Q_INVOKABLE void refresh() { Load(); }
    Q_INVOKABLE void choose(const QString& id);

Q_SIGNALS:
    void changed();
    void chosen(const ulvar::LobbyPlayer& player);

private:
    void Take(std::vector<LobbyPlayer> players);

    std::vector<LobbyPlayer> all_;
    RecordList<PlayerRow> rows_{[](const PlayerRow& row) { return row.Id; }};
    bool isLoading_ = false;
    int load_ = 0;
};

}  // namespace ulvar
