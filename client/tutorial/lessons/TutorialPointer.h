#pragma once

#include "client/core/Manager.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <QPointF>
#include <QRectF>
#include <optional>

namespace ulvar {

/// Points at what the learner has to click, and stays with it when that moves.
class TutorialPointer : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial has it")
    Q_PROPERTY(bool shown READ IsShown NOTIFY changed)
    Q_PROPERTY(QPointF tip READ Tip NOTIFY changed)
    Q_PROPERTY(double angle READ Angle NOTIFY changed)

public:
    using Manager::Manager;

    void PointAt(const QString& part);
    void PointAtHex(int hex);
    void Hide();

    /// Where its target lies on the canvas of the scene; nothing while that isn't on the screen.
    std::optional<QRectF> Target() const;

    bool IsShown() const { return isShown_; }
    QPointF Tip() const { return tip_; }
    /// In degrees; 0 points down.
    double Angle() const { return angle_; }

Q_SIGNALS:
    void changed();

private:
    struct Place {
        QPointF Tip;
        double Angle = 0;
    };

    void Start();
    void Follow(double seconds);
    static Place Beside(const QRectF& target);

    QString part_;
    int hex_ = -1;
    Place from_;
    double flownSeconds_ = 0;

    bool isShown_ = false;
    QPointF tip_;
    double angle_ = 0;
    FrameTask frames_;
};

}  // namespace ulvar
