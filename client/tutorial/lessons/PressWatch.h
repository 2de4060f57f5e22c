#pragma once

#include "client/stage/FrameLoop.h"

#include <QObject>
#include <QPointF>
#include <functional>
#include <optional>

class QQuickWindow;

namespace ulvar {

/// Notices when people press something, and nothing comes of it.
class PressWatch : public QObject {
public:
    /// Called with the place in the window.
    explicit PressWatch(std::function<void(QPointF place)> onVainPress) : onVainPress_(std::move(onVainPress)) {}

    void Watch(QQuickWindow& window);
    /// The last press has done something.
    void Forget();

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    void Wait(QPointF place);

    std::function<void(QPointF place)> onVainPress_;
    std::optional<QPointF> pressed_;
    FrameTask waiting_;
};

}  // namespace ulvar
