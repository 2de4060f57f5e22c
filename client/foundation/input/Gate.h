#pragma once

#include "client/core/Singleton.h"
#include "client/stage/Surfaces.h"

#include <QPointer>
#include <QQuickWindow>
#include <cmath>
#include <vector>

class QKeyEvent;

namespace ulvar {

class FocusManager;

/// Decides for the whole window which panel or dialog hears keys, taps and clicks: what is covered hears nothing.
///
/// The focus goes where people see themselves: to what has opened last, and back to where they were when that closes.
/// Steering asks before each key. A click or tap that is not meant for what it hits is dropped: the second of a double
/// click that finds something else there, one on something that has only just come by itself, and any but with the left
/// button.
class Gate : public QObject, public Singleton<Gate> {
    Q_OBJECT

public:
    /// What comes by itself can't be meant earlier.
    static constexpr double SecondsToNotice = 0.4;

    Gate(QQuickWindow& window, FocusManager& focus);

    /// What is open and leaves nothing below it to the keyboard; null when there is no such thing.
    static Modal* Dialog();
    /// People write, and nothing that can wait may interrupt them.
    static bool IsWriting();
    /// How long people take to see what is there now. Whoever presses earlier means something else.
    double SecondsToWait(QPointF place);
    /// The last press has led on, and what it has hit means something else now: the second of a double click is not for
    /// that.
    void TurnPage() { last_ = {.Time = last_.Time, .Place = last_.Place}; }
    /// False for what gets no keys because of a dialog.
    bool IsAdmitted(const QQuickItem& item) const;
    /// Whether the key is meant for what it would reach.
    bool Admit(const QKeyEvent& press);
    /// A field has used this Enter, and what it did may have led people elsewhere.
    bool IsSpent(const QKeyEvent& press) const;
    /// Once a frame.
    void Update();

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    /// Whether the press may go on.
    bool Admit(QPointF place, double nearness);
    bool IsDeaf(const QQuickItem* item) const;

    /// Leads the focus to where it belongs. Whether it had to move.
    bool Settle();
    /// What has opened since the last time; the one on top if there are several.
    Modal* NoteOpen(const std::vector<Modal*>& open);
    void Forget(Modal& closed, bool canComeBack);
    bool IsRight(const Surfaces& surfaces, const QQuickItem* chosen) const;
    QQuickItem* FindPlace(const Surfaces& surfaces, const Modal* on) const;

    QQuickWindow& window_;
    FocusManager& focus_;

    struct Shown {
        QPointer<Modal> Item;
        int Occasion;
    };
    std::vector<Shown> open_;
    QPointer<Modal> dialog_;
    int changes_ = -1;
    double nextLook_ = 0;

    /// When somebody has done something.
    double usedAt_ = 0;
    /// What has come by itself, and until when it is deaf.
    QPointer<Modal> surprise_;
    double deafUntil_ = 0;

    struct Press {
        double Time = -HUGE_VAL;
        QPointF Place;
        QPointer<QQuickItem> Hit;
        QString Words;
        bool IsOn = false;
    };
    Press last_;
    /// What had the focus when a key went down.
    QPointer<QQuickItem> pressedOn_;
    /// That was a field.
    bool isWritten_ = false;
    /// Until the finger or the button is up again.
    bool isHeld_ = false;
    bool isDropping_ = false;
};

}  // namespace ulvar
