#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/game/Screen.h"

namespace ulvar {

/// The button that leads from the game on screen to another game in which the user is awaited. The platform says which
/// game is next, and the button appears when that game has been downloaded.
class GoToNextGameManager : public Manager, public ports::GoToNextGameManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener READ Button CONSTANT)
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QString opponents READ Opponents NOTIFY changed)
    Q_PROPERTY(QString sign READ Sign NOTIFY changed)

public:
    bool Shown() const { return tweener_.Current() == "Enter"; }
    Tweener* Button() { return &tweener_; }
    QString Title() const { return title_; }
    QString Opponents() const { return opponents_; }
    /// The sign of the user's faction in the next game, if the faction has been chosen.
    QString Sign() const { return sign_; }

    void Init() override;
    /// Asks the platform for the next game. This downloads a whole game, so only one question runs at a time, with a
    /// pause after it, however often this is called.
    void UpdateData() override;
    void UpdateHUD() override;

    Q_INVOKABLE void click();

private:
    bool IsOffered() const;
    Promise<> Ask();
    Promise<> Download(const CompactGame& summary);
    void Offer(const GamePtr& found);

    bool isAsking_ = false;
    bool asksAgain_ = false;

    /// The game that was offered last, and its state on the platform at that time.
    Guid next_;
    Guid state_;
    bool isOffered_ = false;
    QString title_;
    QString opponents_;
    QString sign_;
    Tweener tweener_;
};

}  // namespace ulvar
