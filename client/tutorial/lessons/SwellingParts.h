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
    /// Lets the parts with these names swell up to `scale` times their size. Parts of a panel that is still opening are
    /// looked for during one second. A part beyond the edge of a list is scrolled into view.
    void Swell(const QStringList& names, double scale);
    /// Lets all parts shrink to their own size and stay there.
    void Rest();

private:
    struct Part {
        QPointer<QQuickItem> Item;
        double OwnScale = 1;
        double LargestScale = 1;
        /// From 0 at the part's own scale to 1 at the largest.
        double Way = 0;
        bool Grows = true;
        bool IsResting = false;
    };

    void LookForParts();
    void Move(double seconds);
    void BringIntoView();

    std::vector<Part> parts_;
    /// Names of parts that have not been found yet, with their scales.
    std::map<QString, double> sought_;
    double secondsToLook_ = 0;
    Scroller scroller_;
    FrameTask frames_;
};

}  // namespace ulvar
