#pragma once

#include "client/core/Manager.h"
#include "client/stage/Surfaces.h"

#include <QPointer>
#include <QQuickWindow>
#include <cmath>

namespace ulvar {

class ActionBarManager;
class Tweener;

/// Leads people through a game who have no pointer. Each question gives the focus to its first answer. Tab goes on to
/// the next thing, and from a choice to the mint button; the stick and the arrow keys go to the nearest thing in their
/// direction. For those who point, arrows move the board, and Enter presses the mint button, as X always does.
///
/// Whoever knows better says so with a ControllerSelectable. In the menu the stick goes by these, and only where there
/// is none, as in most dialogs, to the nearest thing.
class Steering : public Manager {
    Q_OBJECT

public:
    /// Made after the Shortcuts, which would take keys for themselves.
    Steering(const Tweener& frame, const ActionBarManager& bar);

private:
    /// What the screen waits for: with another question, or another panel in front, people begin anew.
    struct Situation {
        QString Question;
        QPointer<const Modal> Panel;
        bool operator==(const Situation&) const = default;
    };

    bool IsLeading() const;
    void Update();
    /// False when there is none.
    bool PressMintButton();
    /// The mint button, or the first of several ways to pay; null when there is neither.
    QQuickItem* WhatCommits(const Surfaces& surfaces) const;

    bool eventFilter(QObject* object, QEvent* event) override;
    bool UseInWindow(const QKeyEvent& press);
    bool UseArrow(QKeyEvent& event);
    /// Whoever sees no frame means what is lit.
    bool UseEnter(const QKeyEvent& event);
    void GoOn(bool forwards);
    /// Whoever presses the chosen planet or tile once more means what the bar would do with it.
    bool GoOnFromChosen(const QQuickItem* selected);
    void Go(QPointF direction);

    const Tweener& frame_;
    const ActionBarManager& bar_;
    QPointer<QQuickWindow> window_;
    bool usesKeys_ = false;
    /// When they led the frame from one thing to the next, if they have done nothing else since.
    double movedAt_ = -HUGE_VAL;
    double nextLook_ = 0;
    Situation situation_;
    /// What was pressed last, as long as people stay there.
    QPointer<QQuickItem> pressed_;
    bool hasPressed_ = false;
};

}  // namespace ulvar
