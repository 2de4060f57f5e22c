#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"

#include <QString>
#include <functional>

namespace ulvar::ports {

/// The dialog that asks yes or no over any screen. Texts have no mark-up. The first of several lines is the title.
class YesNoActionPanelManager : public Port<YesNoActionPanelManager> {
public:
    /// Asks a question and resolves with the answer when the dialog has closed. If the question is refused, hidden or
    /// replaced by another, the answer is no.
    virtual Promise<bool> Show(const QString& text) { return Resolved(false); }
    /// Asks like Show, but names the two buttons after what they do.
    virtual Promise<bool> ShowNamed(const QString& text, const QString& yes, const QString& no) { return Show(text); }
    /// Asks like Show, for questions where "no" would lose something: the focus is on "yes" first. If the question is
    /// refused, hidden or replaced, the promise is rejected.
    virtual Promise<bool> ShowYesFirst(const QString& text) { return Show(text); }
    /// Asks like Show. Until the user has answered, all other questions are refused.
    virtual Promise<bool> ShowExclusively(const QString& text) { return Show(text); }

    struct Question {
        QString Text;
        /// What the two buttons do. Neither is called when the question is refused, hidden or replaced.
        std::function<void()> Yes;
        std::function<void()> No;
        /// The words on the two buttons, if not "Yes" and "No".
        QString YesText;
        QString NoText;
        bool Exclusive = false;
        /// A disabled button does what the other button does.
        bool DisableYes = false;
        bool DisableNo = false;
        bool HideYes = false;
        bool HideNo = false;
        /// Whether the user can fold the dialog to see what lies below.
        bool CanFold = false;
        bool YesFirst = false;
    };
    virtual void Init(const Question& question) {}

    virtual void Hide() {}
    /// Whether a question is open, perhaps folded.
    virtual bool Active() const { return false; }
};

/// A cover over the whole screen, with a text, while the client waits for something.
class LoadingBlockerManager : public Port<LoadingBlockerManager> {
public:
    /// Covers the screen. After some seconds a button lets the user cancel.
    virtual void ShowBlock(const QString& text) {}
    /// Covers the screen, with a button that appears after `buttonDelay` seconds and calls `action`. The box with the
    /// text appears after `panelDelay` seconds, so that short waits don't flicker. `force`: the cover stays until the
    /// button is pressed. `large`: the box has room for whole sentences.
    virtual void ShowBlock(const QString& text, const QString& button, std::function<void()> action,
                           double buttonDelay = 0, bool force = false, double panelDelay = 0.5, bool large = false) {}
    virtual void HideBlock() {}
    /// How many covers have been shown so far. A caller that wants to hide only its own cover compares this number.
    virtual int Count() const { return 0; }
    virtual void UnBlockForce() {}
};

/// Short messages that come and go by themselves, one after the other.
class NotificationsManager : public Port<NotificationsManager> {
public:
    virtual void NewNotification(const QString& text, std::function<void()> onClick = {}) {}
    /// Shows a text in place of an older announcement.
    virtual void NewAnnouncement(const QString& text) { NewNotification(text); }
    /// Shows something that the user has earned. It appears in a place of its own and can't be clicked.
    virtual void NewReward(const QString& text) {}
    /// Drops all messages, because the account has signed out or another one has signed in.
    virtual void Clear() {}
};

/// Changes between whole screens, each with a name. They are played one after the other.
class TransitionQueueManager : public Port<TransitionQueueManager> {
public:
    virtual Promise<> Play(const QString& name) { return Resolved(); }
    /// Counts the change that is playing as finished.
    virtual void CancelPlaying() {}
    /// Called when the user has changed the option that keeps hidden panels ready.
    virtual void DoQualityChange() {}

    /// The name of the change that was played last. The same change isn't played again until this is cleared.
    QString CurrentState;
};

}  // namespace ulvar::ports
