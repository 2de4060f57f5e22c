#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/people/Person.h"
#include "client/ports/online/Calls.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// A player in the list, or the heading of those that follow.
struct PlayerRow {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person MEMBER Player)
    Q_PROPERTY(QString heading MEMBER Heading)
    Q_PROPERTY(QString sign MEMBER Sign)

public:
    Person Player;
    QString Heading;
    /// What a click does, where it is more than showing who it is.
    QString Sign;
};

/// What such a row is made of once it is in sight.
struct PlayerEntry {
    PlayerRow InSight() const { return {Player ? Person::From(*Player) : Person(), Heading, Sign}; }
    bool operator==(const PlayerEntry&) const = default;

    std::shared_ptr<const LobbyPlayer> Player;
    QString Heading;
    QString Sign;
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

    PlayersManager();

    void Load();
    /// By name.
    const std::vector<std::shared_ptr<const LobbyPlayer>>& All() const { return all_; }
    QAbstractItemModel* Players() { return &rows_; }
    bool IsLoading() const { return isLoading_; }
    bool HasFailed() const { return hasFailed_; }
    int ChosenFilter() const { return static_cast<int>(filter_); }

    /// Nobody, unless a lobby is open. Whoever may invite others sees that a click does it.
    void SetInvited(std::vector<LobbyPlayer> invited, bool mayInvite = false, std::vector<Guid> seated = {});

    Q_INVOKABLE void refresh() { Load(); }
    Q_INVOKABLE void search(const QString& name);
    Q_INVOKABLE void chooseFilter(int filter);
    Q_INVOKABLE void choose(const QString& id);

Q_SIGNALS:
    void changed();
    void chosen(const ulvar::LobbyPlayer& player);

private:
    using PlayerPtr = std::shared_ptr<const LobbyPlayer>;

    void Take(const std::vector<LobbyPlayer>& players);
    void UpdateRows();
    bool Fits(std::size_t index) const;

    /// The newest one.
    Promise<PlayerListReplySignal> reply_ = Deferred<PlayerListReplySignal>();
    std::vector<PlayerPtr> all_;
    /// What all of them are called on screen, from the first search on.
    std::vector<QString> names_;
    std::vector<LobbyPlayer> invited_;
    std::vector<Guid> seated_;
    bool mayInvite_ = false;
    RecordList<PlayerEntry, Guid> rows_{[](const PlayerEntry& row) {
        return row.Player ? row.Player->Id : Guid{0, qHash(row.Heading)};
    }};
    QString search_;
    Filter filter_ = Filter::Online;
    bool isLoading_ = false;
    bool hasFailed_ = false;
};

}  // namespace ulvar
