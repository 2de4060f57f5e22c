#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/AngularRange.h"

#include <QtQml/qqmlregistration.h>
#include <QPointer>
#include <QQuickItem>
#include <vector>

namespace ulvar {

/// Where the arrow keys and a controller's stick lead from an item, and what it does when people choose it. There is no
/// other way from item to item:
///
///     ActionButton {
///         id: no
///         ControllerSelectable.right: yes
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
    Q_PROPERTY(int priority MEMBER Priority NOTIFY changed)
    Q_PROPERTY(double scrollSpeed MEMBER ScrollSpeed NOTIFY changed)

public:
    explicit ControllerSelectable(QQuickItem* item);
    static ControllerSelectable* qmlAttachedProperties(QObject* item);
    /// That of the item, or of the nearest around it that has one.
    static ControllerSelectable* Around(QQuickItem* item);

    QQuickItem* Item() const { return item_; }
    /// Of its requests for focus; the higher wins.
    int Priority = 0;
    /// While it is chosen, the stick scrolls the view that it is or lies in, by this much in a second.
    double ScrollSpeed = 0;

    Q_INVOKABLE void requestFocus();
    /// Whatever its priority was.
    Q_INVOKABLE void revokeFocus();
    /// Also for what lies in the item.
    Q_INVOKABLE void revokeAllFocus();
    /// Hands on what it has: the controller's focus or the keyboard's.
    Q_INVOKABLE void moveFocus(QQuickItem* to);

    /// Who comes next in this direction. Whoever is hidden or switched off is passed over.
    QQuickItem* GetSelectable(double angle) const;

    /// False when the item has no use for that.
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
    std::vector<Selection> selections_;
};

}  // namespace ulvar
