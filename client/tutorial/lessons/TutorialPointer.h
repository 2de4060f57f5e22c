#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/Scroller.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <QPointF>
#include <QRectF>
#include <optional>

namespace ulvar {

/// Shows the learner where to act: it points at a part of the screen, or at a hex, and stays with it when that moves.
/// It lies beside its target and off the guide's words, and covers as little as it can of what else there is.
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

    /// Where its target lies on the canvas of the scene; nothing while that isn't on the screen, or can't be pressed
    /// yet.
    std::optional<QRectF> Target() const;

    bool IsShown() const { return isShown_; }
    QPointF Tip() const { return place_.Tip; }
    /// In degrees; 0 points down.
    double Angle() const { return place_.Angle; }
    double Length() const { return 56; }

Q_SIGNALS:
    void changed();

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
    /// Whoever goes by keys is there as well: another frame elsewhere would look as if the guide meant that.
    void LeadKeys() const;

    QString part_;
    int hex_ = -1;
    Place from_;
    Place to_;
    QRectF target_;
    double flownSeconds_ = 0;
    /// Panels come and go beside the target.
    double secondsToLook_ = 0;
    /// The target's panel needs a moment to come in. After that people may scroll as they like.
    double secondsToScroll_ = 0;
    Scroller scroller_;

    bool isShown_ = false;
    Place place_;
    FrameTask frames_;
};

}  // namespace ulvar
