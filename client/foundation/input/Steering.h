#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/input/Fingertip.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/Scroller.h"

#include <cmath>
#include <optional>

class QKeyEvent;

namespace ulvar {

class Answers;
class Gamepad;

/// Leads people who have no pointer, through the whole window: nobody else takes keys from it, and the buttons of a
/// controller become keys here. A key is heard in this order:
///
/// 1. The Gate puts the focus where people see it. What they meant for something else does nothing.
/// 2. Tab goes on to the next thing. A press on what has been chosen already goes on to what commits it.
/// 3. The chosen item gets the key, then what lies around it.
/// 4. An arrow leads to a neighbour. For those who point, arrows belong to the game.
/// 5. Enter presses what has a frame, or else the mint button.
/// 6. The game has its letters.
/// 7. Enter shows where to begin, and Escape leads back.
///
/// While a game is on screen, each question gives the focus to its first answer.
class Steering : public Manager, public Singleton<Steering> {
    Q_OBJECT

public:
    /// Made after the FocusManager.
    Steering();

    /// Until Enter is taken for what the last press has brought.
    double SecondsToWait() const;

private:
    /// What the screen waits for: with another question, or another panel in front, people begin anew.
    struct Situation {
        QString Question;
        const Modal* Panel = nullptr;
        bool operator==(const Situation&) const = default;
    };

    /// What a press would do in the game.
    struct Aim {
        const QQuickItem* Chosen = nullptr;
        QString Question;
        bool IsSelecting = false;
        bool operator==(const Aim&) const = default;
    };

    void Update(double seconds);
    void ReadPad(double seconds);
    bool IsNextPush(const Gamepad& pad);
    void FollowQuestion();
    void TakeKeys();
    void ShowFocus();

    bool eventFilter(QObject* object, QEvent* event) override;
    /// Before the chosen item gets the key.
    bool Take(QKeyEvent& press);
    /// When neither the chosen item nor anything around it has a use for it.
    bool TakeUnused(QKeyEvent& key);
    Aim FindAim() const;
    /// Whoever has pressed one thing hasn't seen yet what has come by that.
    void NoteAim();
    /// They press once too often, and mean what was there before.
    bool IsTooEarly();
    bool TakeArrow(const QKeyEvent& press);
    bool TakeEnter(const QKeyEvent& press);
    bool Cancel();
    /// As if it came from the keyboard.
    void Send(QKeyEvent&& press);

    void GoOn(bool forwards);
    bool GoOnFromChosen(const QQuickItem* selected);
    void Lead(QPointF direction);
    QQuickItem* NextOrBack(const std::vector<QQuickItem*>& stops, QQuickItem& from, QPointF arrow) const;
    /// Those who only press have nothing to begin with while the game asks nothing.
    void Begin(bool isSearching = true);
    void Press();
    static QQuickItem* WhatCommits(const Answers& answers);
    /// False when there is none.
    bool PressMintButton();

    FocusManager& focus_;
    QPointer<QQuickWindow> window_;
    std::optional<Gate> gate_;
    std::optional<Fingertip> fingertip_;
    Scroller scroller_;

    Situation situation_;
    double nextLook_ = 0;
    /// Where the last look found them. `isOffByChoice_`: it was off when they came there.
    QPointer<QQuickItem> seen_;
    bool isOffByChoice_ = false;
    /// When they led the frame from one thing to the next, if they have done nothing else since.
    double movedAt_ = -HUGE_VAL;
    Aim aim_;
    /// The last thing that they did was to press, without a pointer.
    bool isPressing_ = false;
    double cameAt_ = -HUGE_VAL;
    double deafUntil_ = -HUGE_VAL;
    /// How an arrow led them out of a bar, a page or a panel. If they only look, the opposite one leads back.
    struct WayOut {
        QPointer<QQuickItem> From;
        QPointer<QQuickItem> To;
        QPointF Arrow;
    };
    WayOut wayOut_;
    /// What was pressed last, as long as people stay there.
    QPointer<QQuickItem> pressed_;
    bool hasPressed_ = false;

    /// They have seen no frame since they took up the controller.
    bool isBlind_ = false;
    /// What the stick has done last.
    QPointF push_;
    int pushes_ = 0;
    double pushedAt_ = 0;
};

}  // namespace ulvar
