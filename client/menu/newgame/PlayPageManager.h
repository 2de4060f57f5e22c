#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/newgame/NewGameSetupManager.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

struct GameKind {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString foot MEMBER Foot)
    Q_PROPERTY(bool enabled MEMBER IsEnabled)

public:
    QString Name;
    QString Title;
    QString Text;
    QString Foot;
    bool IsEnabled = true;
};

/// The first page of the menu, on which the user chooses a kind of game.
class PlayPageManager : public Manager, public ports::MenuPage, public ports::RankedQueue {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(QList<ulvar::GameKind> kinds READ Kinds NOTIFY changed)

public:
    explicit PlayPageManager(NewGameSetupManager& seats) : seats_(seats) {}

    Tweener* Page() override { return &tweener_; }
    void Open() override;
    QList<GameKind> Kinds() const;
    void SetWaiting(int games, bool isForFastOne) override;

    Q_INVOKABLE void choose(const QString& name);

private:
    void Seat(bool isLocal);

    NewGameSetupManager& seats_;
    /// The ranked games for which the user waits, in words.
    QString wishes_;
    Tweener tweener_;
};

}  // namespace ulvar
