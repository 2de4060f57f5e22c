#pragma once

#include <QtQml/qqmlregistration.h>
#include <QQuickItem>

namespace ulvar {

/// Something that opens over a screen: a page, a panel, a dialog. It says whether it is open, or folded so that the
/// user can reach what lies below. Gate decides from that who gets keys and clicks.
///
///     Modal {
///         open: manager.tweener.open
///         onCancelled: manager.cancel()
///         Tweened { ... }
///     }
class Modal : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open READ IsOpen WRITE SetOpen NOTIFY openChanged)
    Q_PROPERTY(bool folded READ IsFolded WRITE SetFolded NOTIFY foldedChanged)
    /// What the modal asks or shows. When the subject changes, the focus starts anew.
    Q_PROPERTY(QString subject READ Subject WRITE SetSubject NOTIFY subjectChanged)
    /// Whether the keyboard and the gamepad reach only this modal and text fields while it is open. Clicks still reach
    /// the rest.
    Q_PROPERTY(bool keepsKeys READ KeepsKeys WRITE SetKeepsKeys NOTIFY keepsKeysChanged)
    /// Whether the focus starts on the mint button instead of the first button.
    Q_PROPERTY(bool commitFirst MEMBER isCommitFirst_)
    /// Whether this is a page. When the user comes back to a page, the focus is where it was.
    Q_PROPERTY(bool isPage MEMBER isPage_)
    /// Whether the modal only covers a short wait. A text field below it keeps the focus.
    Q_PROPERTY(bool onlyWaits MEMBER onlyWaits_)

public:
    explicit Modal(QQuickItem* parent = nullptr);
    ~Modal() override;
    /// Cancels every open modal except the pages, because the user has left the screen over which they have opened. A
    /// modal for which "Cancel" would be an answer, or would lose something, says in `screenLeft` what happens instead.
    static void LeaveScreen();
    /// The modal that contains the item, or the item itself if it is one; null when there is none.
    static Modal* Around(const QQuickItem* item);
    /// The open modal that has the focus itself, because it has no item to choose yet; null when an item has the focus.
    static Modal* AwaitingItems(QQuickItem* focused);
    /// A number that grows whenever a modal opens, closes, folds or changes its subject.
    static int Changes() { return changes_; }

    bool IsOpen() const { return open_; }
    void SetOpen(bool open);
    bool IsFolded() const { return folded_; }
    void SetFolded(bool folded);
    bool TakesKeys() const { return open_ && !folded_; }
    const QString& Subject() const { return subject_; }
    void SetSubject(const QString& subject);
    /// What Changes() was when the modal opened or changed its subject last.
    int Occasion() const { return occasion_; }
    bool KeepsKeys() const { return keepsKeys_; }
    void SetKeepsKeys(bool keepsKeys);
    bool IsCommitFirst() const { return isCommitFirst_; }
    bool IsPage() const { return isPage_; }
    bool OnlyWaits() const { return onlyWaits_; }
    /// Whether the keyboard may reach the item while this modal is open: the item lies in it or in front of it. If
    /// `keepsKeys` is set, the item lies in it or is a text field.
    bool Admits(const QQuickItem& item) const;
    /// Cancels the modal. False when it is closed or folded, or has no handler for `cancelled`.
    bool Cancel();

Q_SIGNALS:
    void openChanged();
    void foldedChanged();
    void subjectChanged();
    void keepsKeysChanged();
    /// The user has pressed Escape, or B on a gamepad, and no item in the modal has used the key.
    void cancelled();
    /// The screen below has been left. Without a handler for this signal, the modal is cancelled.
    void screenLeft();

private:
    static inline int changes_ = 0;
    bool open_ = false;
    bool folded_ = false;
    QString subject_;
    int occasion_ = 0;
    bool keepsKeys_ = false;
    bool isCommitFirst_ = false;
    bool isPage_ = false;
    bool onlyWaits_ = false;
};

}  // namespace ulvar
