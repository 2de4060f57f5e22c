#pragma once

#include "client/foundation/input/Scroller.h"
#include "client/stage/FrameLoop.h"

#include <QObject>
#include <QPointer>
#include <QQuickItem>
#include <map>

namespace ulvar {

/// Lets parts of the screen swell and shrink while the guide speaks of them.
class SwellingParts : public QObject {
public:
    /// Up to `scale` times as large. Their panel may still be coming in; what isn't there a moment later is passed
    /// over. What lies beyond the edge of a list is brought into view.
    void Swell(const QStringList& names, double scale);
    /// They come to rest, and keep the size that they had before.
    void Rest();

private:
    struct Part {
        QPointer<QQuickItem> Item;
        double OwnScale = 1;
        double LargestScale = 1;
        /// From 0 at its own scale to 1 at the largest.
        double Way = 0;
        bool Grows = true;
        bool IsResting = false;
    };

    void LookForParts();
    void Move(double seconds);
    void BringIntoView();

    std::vector<Part> parts_;
    /// With their scales, until they have been found.
    std::map<QString, double> sought_;
    double secondsToLook_ = 0;
    Scroller scroller_;
    FrameTask frames_;
};

}  // namespace ulvar
