#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/board/Board.h"

namespace ulvar {

/// The banner over the board, which says what round begins, or whose turn it is.
class Banners : public Manager, public ports::UlvarOverlaysManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(int kind READ Kind NOTIFY changed)

public:
    Tweener* Panel() { return &tweener_; }
    const QString& Text() const { return text_; }
    /// The home planet of the player whom the banner names, or -1.
    int Kind() const { return kind_; }

    Promise<> AnimateNewRound(int index) override;
    Promise<> AnimateNewTurn(const Player& player) override;
    Promise<> AnimateYourTurn() override;
    void Reset() override;

private:
    Promise<> Show(const QString& text, int kind = -1);
    Promise<> ShowTurn(const QString& text, int kind = -1);

    Tweener tweener_;
    QString text_;
    int kind_ = -1;
    /// The number of the banner that was shown last.
    int number_ = 0;
};

}  // namespace ulvar
