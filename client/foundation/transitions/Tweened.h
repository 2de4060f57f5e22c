#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/stage/Surfaces.h"

#include <QQuickItem>

namespace ulvar {

/// The place of a panel in one of its tweener's layouts, and how the panel moves there. A value that is left out is
/// that of a panel that fills its parent.
class PanelLayout : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name MEMBER Name NOTIFY changed REQUIRED)
    Q_PROPERTY(double seconds MEMBER Seconds NOTIFY changed)
    Q_PROPERTY(int easing MEMBER Easing NOTIFY changed)
    Q_PROPERTY(double x MEMBER X NOTIFY changed)
    Q_PROPERTY(double y MEMBER Y NOTIFY changed)
    Q_PROPERTY(double width MEMBER Width NOTIFY changed)
    Q_PROPERTY(double height MEMBER Height NOTIFY changed)
    Q_PROPERTY(double scale MEMBER Scale NOTIFY changed)
    Q_PROPERTY(double rotation MEMBER Rotation NOTIFY changed)
    Q_PROPERTY(double opacity MEMBER Opacity NOTIFY changed)

public:
    QString Name;
    double Seconds = qQNaN();
    int Easing = QEasingCurve::InOutQuad;
    double X = 0;
    double Y = 0;
    double Width = qQNaN();
    double Height = qQNaN();
    double Scale = 1;
    double Rotation = 0;
    double Opacity = 1;

Q_SIGNALS:
    void changed();
};

/// The panel that a tweener moves. The tweener sets its place, size and visibility; items in the panel are laid out as
/// usual.
///
///     Tweened {
///         tweener: root.manager.tweener
///         PanelLayout { name: "Exit"; y: Theme.wide; opacity: 0; seconds: Theme.normal / 1000 }
///         Panel { anchors.centerIn: parent; ... }
///     }
class Tweened : public QQuickItem, public LeavingView {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener MEMBER tweener_ REQUIRED)

public:
    explicit Tweened(QQuickItem* parent = nullptr) : QQuickItem(parent) {}
    bool IsLeaving() const override { return tweener_ && !tweener_->IsOpen(); }

protected:
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void Place();

    QPointer<Tweener> tweener_;
    QList<PanelLayout*> layouts_;
};

}  // namespace ulvar
