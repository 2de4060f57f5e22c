#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

#include <deque>
#include <optional>

namespace ulvar {

/// Covers the screen while the client waits, with a text and perhaps a button.
class LoadingBlockerManager : public Manager, public ports::LoadingBlockerManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener READ Cover CONSTANT)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QString button READ Button NOTIFY changed)
    Q_PROPERTY(bool waiting READ IsWaiting NOTIFY changed)
    Q_PROPERTY(bool boxVisible READ IsBoxVisible NOTIFY changed)
    Q_PROPERTY(bool buttonVisible READ IsButtonVisible NOTIFY changed)

public:
    void ShowBlock(const QString& text) override;
    void ShowBlock(const Block& block) override;
    void HideBlock() override;
    bool IsShown() const override { return tweener_.IsOpen(); }
    int Count() const override { return count_; }
    void UnBlockForce() override { forced_ = {}; }

    Q_INVOKABLE void show(const QString& text, const QString& button, double buttonDelay) {
        ShowBlock({.Text = text, .Button = button, .ButtonDelay = buttonDelay});
    }
    Q_INVOKABLE void buttonClicked();

    const QString& Text() const { return block_.Text; }
    const QString& Button() const { return block_.Button; }
    /// Whether the client waits for something. A cover that has its button from the start is a message instead.
    bool IsWaiting() const { return waiting_; }
    bool IsBoxVisible() const { return boxVisible_; }
    bool IsButtonVisible() const { return buttonVisible_; }
    Tweener* Cover() { return &tweener_; }

private:
    void Open(const Block& block, double boxDelay);
    void ShowAfter(double seconds, bool& visible);
    void ForgetDelays();
    void Leave();
    void ShowNext();

    Tweener tweener_;
    Block block_;
    bool waiting_ = false;
    bool boxVisible_ = false;
    bool buttonVisible_ = false;
    int count_ = 0;
    /// The forced message, until the user has read it.
    std::optional<Block> forced_;
    bool liesOverForced_ = false;
    /// Forced messages that are shown after this one.
    std::deque<Block> unread_;
    std::vector<FrameTask> delays_;
};

}  // namespace ulvar
