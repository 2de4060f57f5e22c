#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/Scroller.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <QPointF>
#include <QRectF>
#include <optional>

namespace ulvar {

/// Points the learner at a part of the screen or at a hex, and follows it when it moves. The pointer lies beside its
/// target and never over the guide's words, and covers as little as possible of everything else.
class TutorialPointer : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial has it")
    Q_PROPERTY(bool shown READ IsShown NOTIFY changed)
    Q_PROPERTY(QPointF tip READ Tip NOTIFY changed)
    Q_PROPERTY(double angle READ Angle NOTIFY changed)
    Q_PROPERTY(double length READ Length CONSTANT)

public:
    using Manager::Manager;

    void PointAt(const QString& part);
    void PointAtHex(int hex);
    void Hide();

    /// The target's place on the scene's canvas. Nothing while the target isn't on the screen or can't be pressed yet.
    std::optional<QRectF> Target() const;

    bool IsShown() const { return isShown_; }
    QPointF Tip() const { return place_.Tip; }
    /// The pointer's direction in degrees; 0 points down.
    double Angle() const { return place_.Angle; }
    double Length() const { return 48; }

private:
    struct Place {
        QPointF Tip;
        double Angle = 0;
        bool operator==(const Place&) const = default;
    };

    void Start();
    void Follow(double seconds);
    Place FindPlace(const QRectF& target) const;
    void BringIntoView();
    /// Moves the focus of the keyboard or controller to the target. A focus frame elsewhere would look as if the guide
    /// meant that part. Returns whether the target can have the focus.
    bool LeadKeys() const;

    QString part_;
    int hex_ = -1;
    Place from_;
    Place to_;
    QRectF target_;
    double flownSeconds_ = 0;
    /// The time until the pointer looks for a better place, because panels come and go beside the target.
    double secondsToLook_ = 0;
    /// The time until the target is scrolled into view, because its panel may be opening. Then the learner may scroll.
    double secondsToScroll_ = 0;
    /// Whether the focus has been moved to the target since the learner took up the keys or a controller.
    bool hasLedKeys_ = false;
    Scroller scroller_;

    bool isShown_ = false;
    Place place_;
    FrameTask frames_;
};

}  // namespace ulvar
