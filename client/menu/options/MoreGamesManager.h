#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// Another game by the same makers. Its pictures lie on the content server, under its term.
struct OtherGame {
    Q_GADGET
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString pictures MEMBER Pictures)

public:
    QString Title;
    QString Pictures;
};

/// The page with other games by the same makers. Without any games there is no such page.
class MoreGamesManager : public Manager, public ports::MoreGamesPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QList<ulvar::OtherGame> games READ Games CONSTANT)

public:
    MoreGamesManager();

    Tweener* Page() override { return games_.empty() ? nullptr : &tweener_; }
    Tweener* Panel() { return &tweener_; }
    const QList<OtherGame>& Games() const { return games_; }

    Q_INVOKABLE void openStore(int game) { OpenStorePage(games_.at(game).Pictures); }
    /// Opens the store's page about a game. The game is named by its term, such as "Products/ulvar".
    static void OpenStorePage(const QString& game);

private:
    Tweener tweener_;
    QList<OtherGame> games_;
};

}  // namespace ulvar
