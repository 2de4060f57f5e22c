#pragma once

#include "client/core/Singleton.h"
#include "client/stage/Surfaces.h"

#include <QPointer>
#include <QQuickWindow>
#include <cmath>
#include <optional>
#include <vector>

class QInputEvent;
class QKeyEvent;
class QPointerEvent;

namespace ulvar {

class FocusManager;

/// Decides for the whole window what hears keys, taps and clicks.
///
/// What is covered by a panel or dialog hears nothing. The focus goes to what has opened last, and back to where it was
/// when that closes.
///
/// A press that comes too soon does nothing: for the time of a double click on what has taken the place of what was
/// pressed last, and on what has come by itself. All others count, at once. Keys and the buttons of a gamepad press
/// what has the focus, wherever that goes, so there a press that did nothing starts that time anew.
class Gate : public QObject, public Singleton<Gate> {
    Q_OBJECT

public:
    Gate(QQuickWindow& window, FocusManager& focus);

    /// What is open and leaves nothing below it to the keyboard; null when there is no such thing.
    static Modal* Dialog();
    /// The focus is in a field, and nothing that can wait takes it away.
    static bool IsWriting();
    /// False for what gets no keys because of a dialog.
    bool IsAdmitted(const QQuickItem& item) const;
    /// Whether the key goes on to what has the focus.
    bool Admit(const QKeyEvent& key);
    /// Whether a press that hits the item comes late enough. Without a place it comes by a key.
    bool Counts(const QInputEvent& press, QQuickItem* hit, std::optional<QPointF> place = {});
    /// The item shows something else than before. Unless a press has brought that, it has come by itself.
    void NoteArrival(QQuickItem& item);
    /// How long a press at this place may still come too soon. Without a place it is one on what has the focus.
    double SecondsToWait(std::optional<QPointF> place = {});
    /// Once a frame.
    void Update();

private:
    /// What a press hits. An item that was made anew under the same name is the same target, as long as no panel opens,
    /// closes or turns to another subject.
    struct Target {
        QPointer<QQuickItem> Item;
        QString Name;
        int Changes = -1;
        bool operator==(const Target& other) const;
    };
    struct Press {
        Target Hit;
        /// As the system has seen it.
        double Time = -HUGE_VAL;
        /// Nothing for a press on what has the focus.
        std::optional<QPointF> Place;
    };

    bool eventFilter(QObject* object, QEvent* event) override;
    bool Admit(const QPointerEvent& press);
    bool HasJustCome(const QQuickItem* item) const;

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

    Press last_;
    /// When a press has done something last, by the frame loop's clock.
    double usedAt_ = -HUGE_VAL;
    struct Arrival {
        QPointer<QQuickItem> Item;
        double Time;
    };
    std::vector<Arrival> arrivals_;
    /// Until the finger or the button is up again.
    bool isHeld_ = false;
    bool isDropping_ = false;
};

}  // namespace ulvar
