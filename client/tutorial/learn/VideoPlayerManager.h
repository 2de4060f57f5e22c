#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

/// Shows videos in a frame over the screen. Links to anything else open in the browser, after the parental lock.
class VideoPlayerManager : public Manager, public ports::VideoPlayerManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    /// The address of the video on the screen; empty while there is none.
    Q_PROPERTY(QString url MEMBER url_ NOTIFY changed)
    Q_PROPERTY(bool loops MEMBER loops_ NOTIFY changed)

public:
    void Show(const QString& url, bool loop) override;
    Q_INVOKABLE void hide();
    Tweener* Panel() { return &tweener_; }

private:
    Tweener tweener_;
    QString url_;
    bool loops_ = false;
};

}  // namespace ulvar
