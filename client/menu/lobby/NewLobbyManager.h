#pragma once

#include "client/foundation/widgets/Counter.h"
#include "client/menu/lobby/LobbyFiltersManager.h"
#include "client/menu/lobby/LobbyRoomManager.h"

#include <QVariantMap>

namespace ulvar {

/// Opens a new lobby with the name, kind, seats and ratings from the form. The choices are kept in the preferences.
class NewLobbyManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QString name READ Name NOTIFY changed)
    Q_PROPERTY(QVariantMap choices READ Choices NOTIFY changed)
    Q_PROPERTY(ulvar::Counter* seats READ Seats CONSTANT)
    Q_PROPERTY(QStringList kinds READ Kinds NOTIFY changed)
    Q_PROPERTY(QStringList ranges READ Ranges NOTIFY changed)
    Q_PROPERTY(QString ratingLine READ RatingLine NOTIFY changed)
    Q_PROPERTY(QString note READ Note NOTIFY changed)
    Q_PROPERTY(bool canOpen READ CanOpen NOTIFY changed)

public:
    NewLobbyManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyRoomManager& room);

    /// Fills the form when it comes on the screen.
    void Load();
    /// The user's rating; -1 while it is unknown.
    int Rating() const;

    QString Name() const;
    /// The form's choices as numbers, by name: GameType, FastMode, Autostart, OpenForPublic and RankingRange.
    QVariantMap Choices() const;
    Counter* Seats() { return &seats_; }
    static QStringList Kinds();
    static QStringList Ranges();
    QString RatingLine() const;
    QString Note() const;
    bool CanOpen() const { return counts_.LeftToHost() > 0 && Rating() >= 0; }

    Q_INVOKABLE void rename(const QString& name);
    Q_INVOKABLE void choose(const QString& what, int value);
    Q_INVOKABLE void open();

Q_SIGNALS:
    /// Nobody knows whether a lobby has been opened. If so, it is among the user's own.
    void uncertain();
    /// A lobby has been opened after all, when the user no longer waited for it.
    void openedLate();

private:
    LobbySetupSignal Setup() const;

    LobbyCounts& counts_;
    LobbyFiltersManager& filters_;
    LobbyRoomManager& room_;
    Counter seats_;
    /// The lobby's name in the form. It is only kept in the preferences if the user's own name is known.
    QString name_;
    int rating_ = -1;
    /// The account to which the rating belongs.
    Guid ratingOf_;
    bool hasFailed_ = false;
    Visit question_;
};

}  // namespace ulvar
