#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"

#include <QString>
#include <functional>

namespace ulvar::ports {

/// The dialog that asks yes or no over any screen. Texts have no mark-up. The first of several lines is the title.
class YesNoActionPanelManager : public Port<YesNoActionPanelManager> {
public:
    struct Question {
        QString Text;
        /// The words on the two buttons, if not "Yes" and "No".
        QString YesText = {};
        QString NoText = {};
        /// Whether the dialog only tells something: its one button is "OK".
        bool OnlyTells = false;
        /// Whether all other questions are refused until the user has answered this one.
        bool Exclusive = false;
        /// Whether the focus is on "yes" first, because "no" would lose something.
        bool YesFirst = false;
        /// Whether the user can fold the dialog to see what lies below.
        bool CanFold = false;
    };
    /// Asks a question and resolves with the answer when the dialog has closed. If the question is refused, hidden or
    /// replaced by another, the promise is rejected, with "no" as its value.
    virtual Promise<bool> Show(const Question& question) { return Rejected(false); }

    /// Presses one of the buttons. Does nothing if the dialog is closing already.
    virtual void Answer(bool yes) {}
    virtual void Hide() {}
    /// Whether a question is open, perhaps folded.
    virtual bool Active() const { return false; }
};

/// A cover over the whole screen, with a text, while the client waits for something.
class LoadingBlockerManager : public Port<LoadingBlockerManager> {
public:
    /// Covers the screen. After some seconds a button lets the user cancel.
    virtual void ShowBlock(const QString& text) {}

    struct Block {
        QString Text;
        QString Button;
        /// Called when the button is pressed, which also removes the cover.
        std::function<void()> Action = {};
        /// How many seconds the user must wait for the button. At 0 the cover is a message to read.
        double ButtonDelay = 0;
        /// Whether the cover stays until the button is pressed.
        bool Forced = false;
    };
    /// Covers the screen, with a button. The text appears half a second later, so that short waits don't flicker.
    virtual void ShowBlock(const Block& block) {}
    virtual void HideBlock() {}
    virtual bool IsShown() const { return false; }
    /// How many covers have been shown so far. A caller that wants to hide only its own cover compares this number.
    virtual int Count() const { return 0; }
    /// Lets the next cover take the place of a forced one, which stays open until then. A restart after a failure must
    /// be able to cover the screen although nobody has read the last message.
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
