#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/AngularRange.h"

#include <QtQml/qqmlregistration.h>
#include <QPointer>
#include <QQuickItem>
#include <vector>

namespace ulvar {

/// What an item is to people who lead the program without a pointer:
///
///     AbstractButton {
///         id: field
///         ControllerSelectable.role: waits ? ControllerSelectable.Asked : ControllerSelectable.Answer
///         ControllerSelectable.chosen: chosen
///         ControllerSelectable.right: neighbour  // only where it doesn't look like the next one
///     }
///     Rectangle {  // no button, but can be chosen like one
///         ControllerSelectable.onSubmitted: seat.open()
///         ControllerSelectable.onCancelled: list.ControllerSelectable.requestFocus()
///     }
///
/// A button is clicked and needs no `onSubmitted`.
class ControllerSelectable : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It is attached to an item")
    QML_ATTACHED(ulvar::ControllerSelectable)
    Q_PROPERTY(QQuickItem* up READ Up WRITE SetUp NOTIFY changed)
    Q_PROPERTY(QQuickItem* down READ Down WRITE SetDown NOTIFY changed)
    Q_PROPERTY(QQuickItem* left READ Left WRITE SetLeft NOTIFY changed)
    Q_PROPERTY(QQuickItem* right READ Right WRITE SetRight NOTIFY changed)
    Q_PROPERTY(QString subject READ Subject WRITE SetSubject NOTIFY changed)
    Q_PROPERTY(int priority MEMBER Priority NOTIFY changed)
    Q_PROPERTY(Role role MEMBER Meaning NOTIFY changed)
    Q_PROPERTY(bool chosen MEMBER IsChosen NOTIFY changed)
    Q_PROPERTY(bool group MEMBER IsGroup NOTIFY changed)
    Q_PROPERTY(bool canCancel MEMBER CanCancel NOTIFY changed)
    Q_PROPERTY(double scrollSpeed MEMBER ScrollSpeed NOTIFY changed)

public:
    /// What it is to somebody who looks for the answer, from least to most.
    enum Role {
        /// It has nothing to do with what is asked, or would take back what has been done.
        Elsewhere,
        /// It can only be read.
        Reads,
        /// It stands beside the way, such as a cross.
        Beside,
        Answer,
        /// It ends what has been begun: the mint button.
        Commits,
        /// One of the things that can be done now.
        Offered,
        /// The screen waits for it.
        Asked
    };
    Q_ENUM(Role)

    explicit ControllerSelectable(QQuickItem* item);
    static ControllerSelectable* qmlAttachedProperties(QObject* item);
    /// Null when the item says nothing of itself.
    static ControllerSelectable* Of(const QQuickItem& item);
    /// Outside panels and the bar only what is asked has to do with the answer.
    static Role RoleOf(const QQuickItem& item);

    QQuickItem* Item() const { return item_; }
    /// What it shows, where that can change by itself. The Gate takes no press at first that was meant for something
    /// else.
    const QString& Subject() const { return subject_; }
    void SetSubject(const QString& subject);
    /// Of its requests for focus; the higher wins.
    int Priority = 0;
    /// While it is chosen, the stick scrolls the view that it is or lies in, by this much in a second.
    double ScrollSpeed = 0;

    Role Meaning = Answer;
    /// It has been chosen already: whoever presses it once more goes on to what commits it.
    bool IsChosen = false;
    /// Arrows go from one thing in it to the next before they leave it.
    bool IsGroup = false;
    /// A group whose parts stand in no rows, as hexes do. The Tab key leaves it at once.
    bool IsMap = false;
    /// The group in which the item lies; null when there is none.
    static const ControllerSelectable* GroupAround(const QQuickItem& item);
    /// The one in the item's group that is open, such as a tab; or the item itself.
    static QQuickItem* OpenBeside(QQuickItem* item, const std::vector<QQuickItem*>& stops);
    /// It has a use for B and Escape now.
    bool CanCancel = true;

    Q_INVOKABLE void requestFocus();
    /// Whatever its priority was.
    Q_INVOKABLE void revokeFocus();
    /// Also for what lies in the item.
    Q_INVOKABLE void revokeAllFocus();
    /// Hands on what it has: the controller's focus or the keyboard's.
    Q_INVOKABLE void moveFocus(QQuickItem* to);

    /// Who comes next in this direction. Whoever is hidden or switched off is passed over.
    QQuickItem* GetSelectable(double angle) const;

    using Signal = void (ControllerSelectable::*)();
    /// Tells the item, or the nearest around it that listens. False when nobody does.
    static bool Tell(const QQuickItem* item, Signal signal);
    /// Whether the item itself had a use for B or Escape.
    static bool Cancel(const QQuickItem& item);

    struct Neighbours {
        QQuickItem* Up = nullptr;
        QQuickItem* Down = nullptr;
        QQuickItem* Left = nullptr;
        QQuickItem* Right = nullptr;
    };
    void AddNavigation(const Neighbours& neighbours);
    void SetNavigation(const Neighbours& neighbours);
    /// Directions without a neighbour stay as they are.
    void ReplaceNavigation(const Neighbours& neighbours);
    /// Neighbours that are reached from several directions stay.
    void RemoveNavigation(bool up = true, bool down = true, bool left = true, bool right = true);
    /// Places the neighbours around the item, clockwise from the top or from `offset` degrees. A null leaves a gap.
    Q_INVOKABLE void setRing(const QVariantList& neighbours, double offset = 0);

    QQuickItem* Up() const { return Find(0); }
    QQuickItem* Down() const { return Find(180); }
    QQuickItem* Left() const { return Find(270); }
    QQuickItem* Right() const { return Find(90); }
    void SetUp(QQuickItem* up);
    void SetDown(QQuickItem* down);
    void SetLeft(QQuickItem* left);
    void SetRight(QQuickItem* right);

Q_SIGNALS:
    void changed();
    /// The controller's A, the space bar or Enter, unless the item itself has a use for them.
    void submitted();
    /// B or Escape.
    void cancelled();
    void xPressed();
    void yPressed();

private:
    struct Selection {
        QPointer<QQuickItem> Target;
        std::vector<AngularRange> Ranges;
    };
    QQuickItem* Find(double angle) const;

    QQuickItem* item_;
    QString subject_;
    std::vector<Selection> selections_;
};

}  // namespace ulvar
