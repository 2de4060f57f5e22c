#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/people/Person.h"
#include "client/ports/online/Calls.h"

#include <QtQml/qqmlregistration.h>
#include <map>

namespace ulvar {

/// A row of the list: a player, or a heading for the players below it.
struct PlayerRow {
    Q_GADGET
    Q_PROPERTY(ulvar::Person person MEMBER Player)
    Q_PROPERTY(QString heading MEMBER Heading)
    Q_PROPERTY(QString sign MEMBER Sign)

public:
    Person Player;
    QString Heading;
    /// The sign for what a click on the player does; empty if it only shows who the player is.
    QString Sign;
};

/// The data from which a row is made when it comes into sight.
struct PlayerEntry {
    PlayerRow InSight() const { return {Player ? Person::From(*Player) : Person(), Heading, Sign}; }
    bool operator==(const PlayerEntry&) const = default;

    std::shared_ptr<const LobbyPlayer> Player;
    QString Heading;
    QString Sign;
};

/// The list of players on the platform, beside the global chat or in an open lobby. Players whom the lobby has invited
/// stand at the top.
class PlayersManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QAbstractItemModel* players READ Players CONSTANT)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(bool failed READ HasFailed NOTIFY changed)
    Q_PROPERTY(int filter READ ChosenFilter NOTIFY changed)
    /// The part of a name for which the user searches.
    Q_PROPERTY(QString text MEMBER search_ NOTIFY changed)

public:
    enum class Filter { Online, Friends, LookingForGame };

    PlayersManager();

    void Load();
    /// The player with this id; null when the platform has not told of one.
    const LobbyPlayer* Find(const Guid& id) const;
    QAbstractItemModel* Players() { return &rows_; }
    bool IsLoading() const { return isLoading_; }
    bool HasFailed() const { return hasFailed_; }
    int ChosenFilter() const { return static_cast<int>(filter_); }

    /// Puts the players whom an open lobby has invited at the top. If the user may invite players, their rows show that
    /// a click does it, except for players in `seated`.
    void SetInvited(std::vector<LobbyPlayer> invited, bool mayInvite = false, std::vector<Guid> seated = {});

    Q_INVOKABLE void refresh() { Load(); }
    Q_INVOKABLE void search(const QString& name);
    Q_INVOKABLE void chooseFilter(int filter);
    Q_INVOKABLE void choose(const QString& id);

    static void ShowCard(const LobbyPlayer& player);

Q_SIGNALS:
    /// The user, who may invite players, has chosen one. Otherwise the player's card opens.
    void chosen(const ulvar::LobbyPlayer& player);

private:
    using PlayerPtr = std::shared_ptr<const LobbyPlayer>;

    void Take(const std::vector<LobbyPlayer>& players);
    void UpdateRows();
    bool Fits(const QString& name, const LobbyPlayer& player) const;

    /// The latest answer with all players who are online.
    Promise<PlayerListReplySignal> reply_ = Deferred<PlayerListReplySignal>();
    /// All players, sorted by their names without capitals.
    std::multimap<QString, PlayerPtr> all_;
    std::vector<LobbyPlayer> invited_;
    /// The same players as their rows show them.
    std::vector<Person> shownInvited_;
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
