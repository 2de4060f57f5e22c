#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/Scroller.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <QMarginsF>
#include <QPointer>
#include <QQuickItem>
#include <QRectF>
#include <map>

namespace ulvar {

/// Lets parts of the screen swell and shrink while the guide speaks of them, and tells where they are, for the frames
/// around them.
class SwellingParts : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial has it")
    Q_PROPERTY(QList<QRectF> places READ Places NOTIFY moved)

public:
    using Manager::Manager;

    /// Up to `scale` times as large. Their panel may still be coming in; what isn't there a moment later is passed
    /// over. What lies beyond the edge of a list is brought into view.
    void Swell(const QStringList& names, double scale);
    /// They come to rest, and keep the size that they had before.
    void Rest();

    /// Their frames on the canvas of the scene, as long as they are spoken of and can be seen. A frame keeps off the
    /// words beside it.
    const QList<QRectF>& Places() const { return places_; }

Q_SIGNALS:
    void moved();

private:
    struct Part {
        QPointer<QQuickItem> Item;
        double OwnScale = 1;
        double Swollen = 1;
        double Seconds = 0;
        bool IsResting = false;
        bool IsCovered = false;
        QMarginsF Room;
    };

    void LookForParts();
    void LookAround(double seconds);
    void Move(double seconds);
    void BringIntoView();
    void NotePlaces();

    std::vector<Part> parts_;
    /// With their scales, until they have been found.
    std::map<QString, double> sought_;
    double secondsToLook_ = 0;
    double secondsToLookAround_ = 0;
    QList<QRectF> places_;
    Scroller scroller_;
    FrameTask frames_;
};

}  // namespace ulvar
