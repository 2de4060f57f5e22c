#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/AngularRange.h"

#include <QtQml/qqmlregistration.h>
#include <QPointer>
#include <QQuickItem>
#include <vector>

namespace ulvar {

/// Tells the keyboard and the gamepad what an item is for and where arrows lead from it:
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
    Q_PROPERTY(QQuickItem* row MEMBER Row NOTIFY changed)
    Q_PROPERTY(bool canCancel MEMBER CanCancel NOTIFY changed)
    Q_PROPERTY(double scrollSpeed MEMBER ScrollSpeed NOTIFY changed)

public:
    /// How well pressing the item answers the question that the game or dialog asks now, from least to best. Keys and a
    /// gamepad begin at the best one.
    enum Role {
        /// The item has nothing to do with the question, or takes back what has been done.
        Elsewhere,
        /// The item can only be read.
        Reads,
        /// The item is a side action, such as a cross.
        Beside,
        Answer,
        /// The item completes what the player has begun: the mint button.
        Commits,
        /// The item is one of the actions that the player can take.
        Offered,
        /// The screen waits for the player to use the item.
        Asked
    };
    Q_ENUM(Role)

    explicit ControllerSelectable(QQuickItem* item);
    static ControllerSelectable* qmlAttachedProperties(QObject* item);
    /// The item's attached properties; null when it has none.
    static ControllerSelectable* Of(const QQuickItem& item);
    /// The item's role. Outside modals and bars, every role except `Asked` counts as `Elsewhere`.
    static Role RoleOf(const QQuickItem& item);

    QQuickItem* Item() const { return item_; }
    /// What the item shows, if that can change by itself. After a change, the Gate drops presses that were probably
    /// meant for the old subject.
    const QString& Subject() const { return subject_; }
    void SetSubject(const QString& subject);
    /// The priority of the item's requests for focus; the highest wins.
    int Priority = 0;
    /// How far the stick scrolls the view around the item in a second, while the item has the focus.
    double ScrollSpeed = 0;

    Role Meaning = Answer;
    /// Whether the player has chosen the item already. Another press goes on to the button that commits the choice.
    bool IsChosen = false;
    /// Whether arrows visit all items in this one before they leave it.
    bool IsGroup = false;
    /// The row around the item, if no other item of the row can have the focus. Arrows then go from row to row,
    /// wherever the item stands.
    QQuickItem* Row = nullptr;
    /// Whether this is a group whose items stand in no rows, as hexes do. The Tab key leaves it at once.
    bool IsMap = false;
    /// The innermost group around the item; null when there is none.
    static const ControllerSelectable* GroupAround(const QQuickItem& item);
    /// The chosen item in the same group, such as the open tab; the item itself when there is none.
    static QQuickItem* OpenBeside(QQuickItem* item, const std::vector<QQuickItem*>& stops);
    /// Whether the item handles B and Escape at the moment.
    bool CanCancel = true;

    Q_INVOKABLE void requestFocus();
    /// Revokes the item's requests for focus, at any priority.
    Q_INVOKABLE void revokeFocus();
    Q_INVOKABLE void moveFocus(QQuickItem* to);

    /// The neighbour in this direction. Hidden and disabled neighbours are passed over.
    QQuickItem* GetSelectable(double angle) const;

    using Signal = void (ControllerSelectable::*)();
    /// Emits the signal for the item, or for the nearest item around it that has a handler. False when there is none.
    static bool Tell(const QQuickItem* item, Signal signal);
    /// Emits `cancelled` for the item. False when it has no handler or can't cancel.
    static bool Cancel(const QQuickItem& item);

    struct Neighbours {
        QQuickItem* Up = nullptr;
        QQuickItem* Down = nullptr;
        QQuickItem* Left = nullptr;
        QQuickItem* Right = nullptr;
    };
    void AddNavigation(const Neighbours& neighbours);
    void SetNavigation(const Neighbours& neighbours);
    /// Sets the item's neighbours for the arrow keys in the given directions, and leaves the other directions alone.
    void ReplaceNavigation(const Neighbours& neighbours);
    /// A neighbour that is reached from more than one of these directions stays.
    void RemoveNavigation(bool up = true, bool down = true, bool left = true, bool right = true);
    /// Places the neighbours around the item, clockwise from the top or from `offset` degrees. A null leaves a gap.
    Q_INVOKABLE void setRing(const QVariantList& neighbours, double offset = 0);

    QQuickItem* Up() const { return Find(0); }
    QQuickItem* Down() const { return Find(180); }
    QQuickItem* Left() const { return Find(270); }
    QQuickItem* Right() const { return Find(90); }
    void SetUp(QQuickItem* up) { SetNeighbour(AngularRanges::Top90, up); }
    void SetDown(QQuickItem* down) { SetNeighbour(AngularRanges::Bottom90, down); }
    void SetLeft(QQuickItem* left) { SetNeighbour(AngularRanges::Left90, left); }
    void SetRight(QQuickItem* right) { SetNeighbour(AngularRanges::Right90, right); }

Q_SIGNALS:
    /// The user has pressed A, the space bar or Enter, and the item itself hasn't used the key.
    void submitted();
    /// The user has pressed B or Escape.
    void cancelled();
    void xPressed();
    void yPressed();

private:
    struct Selection {
        QPointer<QQuickItem> Target;
        AngularRange Range;
    };
    QQuickItem* Find(double angle) const;
    /// Replaces the neighbours within this quarter; null only removes them.
    void SetNeighbour(const AngularRange& quarter, QQuickItem* neighbour);

    QQuickItem* item_;
    QString subject_;
    std::vector<Selection> selections_;
};

}  // namespace ulvar
