#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

#include <deque>

namespace ulvar {

/// Covers the screen while the client waits, with a text and perhaps a button.
class LoadingBlockerManager : public Manager, public ports::LoadingBlockerManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener READ Cover CONSTANT)
    Q_PROPERTY(ulvar::Tweener* boxTweener READ Box CONSTANT)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QString button READ Button NOTIFY changed)
    Q_PROPERTY(bool waiting READ IsWaiting NOTIFY changed)
    Q_PROPERTY(bool boxVisible READ IsBoxVisible NOTIFY changed)
    Q_PROPERTY(bool buttonVisible READ IsButtonVisible NOTIFY changed)

public:
    LoadingBlockerManager() { boxTweener_.OnlyMoves = true; }

    void ShowBlock(const QString& text) override;
    void ShowBlock(const QString& text, const QString& button, std::function<void()> action, double buttonDelay = 0,
                   bool force = false, double panelDelay = 0.5, bool large = false) override;
    void HideBlock() override;
    int Count() const override { return count_; }
    void UnBlockForce() override { forced_ = {}; }

    Q_INVOKABLE void show(const QString& text, const QString& button, double buttonDelay, bool large) {
        ShowBlock(text, button, {}, buttonDelay, false, 0, large);
    }
    Q_INVOKABLE void buttonClicked();

    const QString& Text() const { return text_; }
    const QString& Button() const { return button_; }
    /// Whether the client waits for something. A cover that has its button from the start is a message instead.
    bool IsWaiting() const { return waiting_; }
    bool IsBoxVisible() const { return boxVisible_; }
    bool IsButtonVisible() const { return buttonVisible_; }
    Tweener* Cover() { return &tweener_; }
    Tweener* Box() { return &boxTweener_; }

Q_SIGNALS:
    void changed();

private:
    void Open(const QString& text, double panelDelay, bool large);
    void ShowAfter(double seconds, bool& visible);
    void ForgetDelays();
    void Leave();
    void ShowNext();

    Tweener tweener_;
    Tweener boxTweener_{{"Small", "Large"}};
    QString text_;
    QString button_;
    std::function<void()> action_;
    bool waiting_ = false;
    bool boxVisible_ = false;
    bool buttonVisible_ = false;
    int count_ = 0;
    /// Shows the forced message again. It is set until the user has read that message.
    std::function<void()> forced_;
    bool liesOverForced_ = false;
    /// Forced messages that are shown after this one.
    std::deque<std::function<void()>> unread_;
    std::vector<FrameTask> delays_;
};

}  // namespace ulvar
