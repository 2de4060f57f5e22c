#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/menu/lobby/LobbyFiltersManager.h"
#include "client/menu/lobby/LobbyRoomManager.h"
#include "client/menu/lobby/LobbyRow.h"

#include <set>

namespace ulvar {

/// The list of the public lobbies that fit the filters, or of the lobbies in which the user plays.
class LobbyListManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QAbstractItemModel* lobbies READ Lobbies CONSTANT)
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(bool empty READ IsEmpty NOTIFY changed)
    Q_PROPERTY(QString emptyLine READ EmptyLine NOTIFY changed)
    Q_PROPERTY(bool own READ AreOwn NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(bool hideFull READ HidesFull NOTIFY changed)
    Q_PROPERTY(QStringList orders READ Orders NOTIFY changed)
    Q_PROPERTY(int order READ Order NOTIFY changed)

public:
    LobbyListManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyRoomManager& room);

    void Load(bool areOwn);
    /// The listed lobbies, in the order on the screen.
    const std::vector<CompactLobby>& Shown() const { return lobbies_; }

    QAbstractItemModel* Lobbies() { return &rows_; }
    QString Title() const;
    bool IsEmpty() const { return lobbies_.empty(); }
    QString EmptyLine() const;
    bool AreOwn() const { return areOwn_; }
    bool IsLoading() const { return isLoading_; }
    bool HasFailed() const { return hasFailed_; }
    static bool HidesFull();
    static QStringList Orders();
    static int Order();

    Q_INVOKABLE void refresh();
    Q_INVOKABLE void open(const QString& id);
    Q_INVOKABLE void decline(const QString& id);
    Q_INVOKABLE void setHideFull(bool hides);
    Q_INVOKABLE void setOrder(int order);

private:
    /// Loads the public lobbies that fit the filters. If a search is under way already, another one follows it.
    void Search();
    Promise<CompactLobbyListReplySignal> Ask() const;
    void Take(std::vector<CompactLobby> lobbies);
    const CompactLobby* Find(const QString& id) const;

    LobbyCounts& counts_;
    LobbyFiltersManager& filters_;
    LobbyRoomManager& room_;
    std::vector<CompactLobby> lobbies_;
    RecordList<LobbyRow> rows_{[](const LobbyRow& row) { return row.Id; }};
    /// Lobbies whose invitation the user has declined. They are hidden until the platform has answered.
    std::set<Guid> declined_;
    bool areOwn_ = false;
    bool isLoading_ = false;
    bool hasFailed_ = false;
    bool searchesAgain_ = false;
    /// The latest request for lobbies. Answers to earlier ones are dropped.
    Visit question_;
};

}  // namespace ulvar
