#pragma once

#include "client/menu/lobby/LobbyFiltersManager.h"
#include "client/menu/lobby/LobbyRoomManager.h"

namespace ulvar {

/// A lobby in the list.
struct LobbyRow {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString kind MEMBER Kind)

public:
    QString Id;
    QString Name;
    QString Kind;
    bool operator==(const LobbyRow&) const = default;
};

/// The public lobbies that fit what people look for, or those in which they play themselves.
class LobbyListManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QAbstractItemModel* lobbies READ Lobbies CONSTANT)
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)

public:
    LobbyListManager(LobbyFiltersManager& filters, LobbyRoomManager& room);

    void Load(bool areOwn);
    QAbstractItemModel* Lobbies() { return &rows_; }
    QString Title() const;
    bool IsLoading() const { return isLoading_; }

    Q_INVOKABLE void refresh() { Load(areOwn_); }
    Q_INVOKABLE void open(const QString& id);

Q_SIGNALS:
    void changed();

private:
    void Take(std::vector<CompactLobby> lobbies);

    LobbyFiltersManager& filters_;
    LobbyRoomManager& room_;
    std::vector<CompactLobby> lobbies_;
    RecordList<LobbyRow> rows_{[](const LobbyRow& row) { return row.Id; }};
    bool areOwn_ = false;
    bool isLoading_ = false;
    /// A late answer for another tab is dropped.
    int load_ = 0;
};

}  // namespace ulvar
