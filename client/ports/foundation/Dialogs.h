#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"

#include <QString>
#include <functional>

namespace ulvar::ports {

/// The dialog that asks yes or no over any screen. Its texts are shown as they are, without mark-up; a first line of
/// its own is the title.
class YesNoActionPanelManager : public Port<YesNoActionPanelManager> {
public:
    /// Resolves with the answer when the dialog has left. A question that is refused, hidden or replaced has been
    /// answered with no.
    virtual Promise<bool> Show(const QString& text) { return Resolved(false); }
    /// The same with buttons that say what they do, which is better than yes and no.
    virtual Promise<bool> ShowNamed(const QString& text, const QString& yes, const QString& no) { return Show(text); }
    /// The same where no would lose something. People begin on yes. Rejected when nobody has answered: the question was
    /// refused, hidden or replaced.
    virtual Promise<bool> ShowYesFirst(const QString& text) { return Show(text); }
    /// Nothing replaces this question: others are refused until it is answered.
    virtual Promise<bool> ShowExclusively(const QString& text) { return Show(text); }

    struct Question {
        QString Text;
        /// What the two buttons do. Neither happens when the question is refused, hidden or replaced.
        std::function<void()> Yes;
        std::function<void()> No;
        /// What they are called, if not "Yes" and "No".
        QString YesText;
        QString NoText;
        bool Exclusive = false;
        /// The button of a disabled option does what the other one does.
        bool DisableYes = false;
        bool DisableNo = false;
        bool HideYes = false;
        bool HideNo = false;
        /// The dialog can be folded, so that people see what lies below.
        bool CanFold = false;
        bool YesFirst = false;
    };
    virtual void Init(const Question& question) {}

    virtual void Hide() {}
    /// A question is open, perhaps folded.
    virtual bool Active() const { return false; }
};

/// Covers the screen while the client waits.
class LoadingBlockerManager : public Port<LoadingBlockerManager> {
public:
    /// After a while people may cancel it.
    virtual void ShowBlock(const QString& text) {}
    /// With a button, which appears after `buttonDelay` seconds. A forced one cannot be replaced. The box itself comes
    /// after `panelDelay` seconds, so that short waits don't flicker; a large one holds whole sentences.
    virtual void ShowBlock(const QString& text, const QString& button, std::function<void()> action,
                           double buttonDelay = 0, bool force = false, double panelDelay = 0.5, bool large = false) {}
    virtual void HideBlock() {}
    /// Grows with each of them. Whoever hides only what they have shown compares it.
    virtual int Count() const { return 0; }
    virtual void UnBlockForce() {}
};

/// Short messages that come and go by themselves, one after the other.
class NotificationsManager : public Port<NotificationsManager> {
public:
    virtual void NewNotification(const QString& text, std::function<void()> onClick = {}) {}
    /// What is true for a moment only: a turn, or a round, in which turns are. The next of its kind takes its place.
    enum class Moment { Turn = 1, Round };
    virtual void NewAnnouncement(const QString& text, Moment moment) { NewNotification(text); }
    /// What somebody has earned. It has a place of its own, and is nothing to click.
    virtual void NewReward(const QString& text) {}
    /// Whoever was told has gone, and the next one is somebody else.
    virtual void Clear() {}
};

/// The changes of the whole screen, by name, one after the other.
class TransitionQueueManager : public Port<TransitionQueueManager> {
public:
    virtual Promise<> Play(const QString& name) { return Resolved(); }
    /// Lets the change that plays count as finished.
    virtual void CancelPlaying() {}
    /// The user has chosen anew whether hidden panels stay ready.
    virtual void DoQualityChange() {}

    /// The change that was played last. It doesn't play twice in a row, unless this is emptied.
    QString CurrentState;
};

}  // namespace ulvar::ports
