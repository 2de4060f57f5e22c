#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/people/Person.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// A player in the list, or the heading of those that follow.
struct PlayerRow {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person MEMBER Player)
    Q_PROPERTY(QString heading MEMBER Heading)

public:
    Person Player;
    QString Heading;
    bool operator==(const PlayerRow&) const = default;
};

/// The players on the platform, beside the global chat and in an open lobby, where those whom it has invited stand on
/// top.
class PlayersManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QAbstractItemModel* players READ Players CONSTANT)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(bool failed READ HasFailed NOTIFY changed)
    Q_PROPERTY(int filter READ ChosenFilter NOTIFY changed)

public:
    enum class Filter { Online, Friends, LookingForGame };

    void Load();
    /// By name.
    const std::vector<LobbyPlayer>& All() const { return all_; }
    QAbstractItemModel* Players() { return &rows_; }
    bool IsLoading() const { return isLoading_; }
    bool HasFailed() const { return hasFailed_; }
    int ChosenFilter() const { return static_cast<int>(filter_); }

    /// Nobody, unless a lobby is open.
    void SetInvited(std::vector<LobbyPlayer> invited);

    Q_INVOKABLE void refresh() { Load(); }
    Q_INVOKABLE void search(const QString& name);
    Q_INVOKABLE void chooseFilter(int filter);
    Q_INVOKABLE void choose(const QString& id);

Q_SIGNALS:
    void changed();
    void chosen(const ulvar::LobbyPlayer& player);

private:
    /// What the list shows of a player, and what it searches.
    struct Shown {
        explicit Shown(const LobbyPlayer& player);
        Person Player;
        QString SearchedName;
        bool IsFriend = false;
        bool IsLooking = false;
    };
    void Take(const std::vector<LobbyPlayer>& players);
    void UpdateRows();
    bool Fits(const Shown& player) const;

    std::vector<LobbyPlayer> all_;
    /// The same in the same order.
    std::vector<Shown> shown_;
    std::vector<LobbyPlayer> invited_;
    RecordList<PlayerRow> rows_{
        [](const PlayerRow& row) { return row.Heading.isEmpty() ? row.Player.Id : row.Heading; }};
    QString search_;
    Filter filter_ = Filter::Online;
    bool isLoading_ = false;
    bool hasFailed_ = false;
    int load_ = 0;
};

}  // namespace ulvar
