#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/Scroller.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <QPointF>
#include <QRectF>
#include <optional>

namespace ulvar {

/// Marks what the learner has to click, and stays with it when that moves. An arrow points at it from wherever there is
/// room: it lies over nothing else that can be clicked, and over nothing that people read.
class TutorialPointer : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial has it")
    Q_PROPERTY(bool shown READ IsShown NOTIFY changed)
    Q_PROPERTY(QRectF mark READ Mark NOTIFY changed)
    Q_PROPERTY(bool isHex READ IsHex NOTIFY changed)
    Q_PROPERTY(double length READ Length NOTIFY changed)
    Q_PROPERTY(QPointF tip READ Tip NOTIFY changed)
    Q_PROPERTY(double angle READ Angle NOTIFY changed)

public:
    using Manager::Manager;

    void PointAt(const QString& part);
    void PointAtHex(int hex);
    /// For somebody who has clicked somewhere else: from there the arrow flies to its target.
    void PointAgain(QPointF from);
    void Hide();

    /// The name of what it points at, whether or not that is on the screen; empty for a hex.
    const QString& Part() const { return part_; }
    /// Where its target lies on the canvas of the scene; nothing while that isn't on the screen, or can't be pressed
    /// yet.
    std::optional<QRectF> Target() const;

    bool IsShown() const { return isShown_; }
    QRectF Mark() const { return mark_; }
    bool IsHex() const { return hex_ >= 0; }
    /// Of the arrow; 0 where there is no room for one.
    double Length() const { return isShown_ && arrow_ ? arrow_->Length : 0; }
    QPointF Tip() const { return tip_; }
    /// In degrees; 0 points down.
    double Angle() const { return angle_; }

Q_SIGNALS:
    void changed();
    /// It begins to point, or does so again.
    void pointed();

private:
    struct Place {
        QPointF Tip;
        double Angle = 0;
    };
    struct Arrow : Place {
        double Length = 0;
    };

    void Start();
    void Follow(double seconds);
    /// What can be clicked around the target changes while panels come and go.
    void Look(const QRectF& target);
    void BringIntoView();
    /// Whoever goes by keys is there as well: another frame elsewhere would look as if the guide meant that.
    void LeadKeys() const;
    std::optional<Arrow> FindRoom(const QRectF& target) const;

    QString part_;
    int hex_ = -1;
    Place from_;
    double flownSeconds_ = 0;
    double secondsToLook_ = 0;
    /// Its panel needs a moment to come in. After that people may scroll as they like.
    double secondsToScroll_ = 0;
    Scroller scroller_;

    bool isShown_ = false;
    QRectF mark_;
    std::optional<Arrow> arrow_;
    QPointF tip_;
    double angle_ = 0;
    FrameTask frames_;
};

}  // namespace ulvar
