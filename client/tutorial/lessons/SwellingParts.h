#pragma once

#include "client/stage/FrameLoop.h"

#include <QPointer>
#include <QQuickItem>
#include <map>

namespace ulvar {

/// Lets parts of the screen swell and shrink while the guide speaks of them.
class SwellingParts : public QObject {
    Q_OBJECT

public:
    /// Up to `scale` times as large. Their panel may still be coming in; what isn't there a moment later is passed
    /// over.
    void Swell(const QStringList& names, double scale);
    /// They come to rest, and keep the size that they had before.
    void Rest();

private:
    struct Part {
        QPointer<QQuickItem> Item;
        double OwnScale = 1;
        double Swollen = 1;
        double Seconds = 0;
        bool IsResting = false;
    };

    void LookForParts();
    void Move(double seconds);

    std::vector<Part> parts_;
    /// With their scales, until they have been found.
    std::map<QString, double> sought_;
    double secondsToLook_ = 0;
    FrameTask frames_;
};

}  // namespace ulvar
