#pragma once

#include "client/foundation/widgets/Counter.h"
#include "client/menu/lobby/LobbyFiltersManager.h"
#include "client/menu/lobby/LobbyRoomManager.h"

#include <QVariantMap>

namespace ulvar {

/// Opens a new lobby: its name, kind and seats, and for whom it is. The form keeps in the preferences what people have
/// chosen.
class NewLobbyManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QString name READ Name NOTIFY changed)
    Q_PROPERTY(QVariantMap choices READ Choices NOTIFY changed)
    Q_PROPERTY(ulvar::Counter* seats READ Seats CONSTANT)
    Q_PROPERTY(QStringList kinds READ Kinds CONSTANT)
    Q_PROPERTY(QStringList ranges READ Ranges CONSTANT)
    Q_PROPERTY(QString ratingLine READ RatingLine NOTIFY changed)
    Q_PROPERTY(QString note READ Note NOTIFY changed)
    Q_PROPERTY(bool canOpen READ CanOpen NOTIFY changed)

public:
    NewLobbyManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyRoomManager& room);

    /// The form comes on screen.
    void Load();
    /// The page goes. A lobby that is still being opened doesn't bring it back.
    void Leave() { isShown_ = false; }
    /// The user's points, -1 as long as they are unknown.
    int Rating() const;

    QString Name() const;
    /// Type, FastMode, Autostart, OpenForPublic and RankingRange, each as a number.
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
    void changed();

private:
    LobbySetupSignal Setup() const;

    LobbyCounts& counts_;
    LobbyFiltersManager& filters_;
    LobbyRoomManager& room_;
    Counter seats_;
    /// As long as nobody knows the user's own name, that of the lobby isn't kept.
    QString name_;
    int rating_ = -1;
    /// Whose it is.
    Guid ratingOf_;
    bool hasFailed_ = false;
    bool isShown_ = false;
    Visit question_;
    /// Of several that were cancelled, the one that people wait for.
    Visit opening_;
};

}  // namespace ulvar
