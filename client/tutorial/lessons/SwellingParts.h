#pragma once

#include "client/stage/FrameLoop.h"

#include <QPointer>
#include <QQuickItem>

namespace ulvar {

/// Lets parts of the screen swell and shrink while the guide speaks of them.
class SwellingParts : public QObject {
    Q_OBJECT

public:
    /// Up to `scale` times as large. Names that nothing on the screen has are passed over.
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

    void Move(double seconds);

    std::vector<Part> parts_;
    FrameTask frames_;
};

}  // namespace ulvar
