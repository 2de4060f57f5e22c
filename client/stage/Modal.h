#pragma once

#include <QtQml/qqmlregistration.h>
#include <QQuickItem>

namespace ulvar {

/// Something that opens over a screen: a page, a panel, a dialog. It only says whether it is open, or folded so that
/// people can use what lies below. Who hears keys and clicks meanwhile is up to the Gate.
///
///     Modal {
///         open: manager.tweener.shown
///         onCancelled: manager.cancel()
///         Tweened { ... }
///     }
class Modal : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open READ IsOpen WRITE SetOpen NOTIFY openChanged)
    Q_PROPERTY(bool folded READ IsFolded WRITE SetFolded NOTIFY foldedChanged)
    /// What it asks or tells. With something else people begin anew.
    Q_PROPERTY(QString subject READ Subject WRITE SetSubject NOTIFY subjectChanged)
    /// While it is open, the keyboard and the gamepad are its own, although clicks reach what lies beside it.
    Q_PROPERTY(bool keepsKeys READ KeepsKeys WRITE SetKeepsKeys NOTIFY keepsKeysChanged)
    /// People begin on its mint button, and not on the first one.
    Q_PROPERTY(bool commitFirst MEMBER isCommitFirst_)
    /// Whoever comes back from what it led to goes on where they were.
    Q_PROPERTY(bool isPage MEMBER isPage_)
    /// It covers a short wait: whoever writes below goes on writing.
    Q_PROPERTY(bool onlyWaits MEMBER onlyWaits_)

public:
    explicit Modal(QQuickItem* parent = nullptr);
    ~Modal() override { changes_++; }
    /// The one in which the item lies, or which it is; null when there is none.
    static Modal* Around(const QQuickItem* item);
    /// Grows whenever one of them opens, closes or folds.
    static int Changes() { return changes_; }

    bool IsOpen() const { return open_; }
    void SetOpen(bool open);
    bool IsFolded() const { return folded_; }
    void SetFolded(bool folded);
    bool TakesKeys() const { return open_ && !folded_; }
    const QString& Subject() const { return subject_; }
    void SetSubject(const QString& subject);
    /// Counts what it has shown so far.
    int Occasion() const { return occasion_; }
    bool KeepsKeys() const { return keepsKeys_; }
    void SetKeepsKeys(bool keepsKeys);
    bool IsCommitFirst() const { return isCommitFirst_; }
    bool IsPage() const { return isPage_; }
    bool OnlyWaits() const { return onlyWaits_; }
    /// Whether the item lies in it, or in front of it where that may have keys.
    bool Admits(const QQuickItem& item) const;
    /// False when it can't be left in this way.
    bool Cancel();

Q_SIGNALS:
    void openChanged();
    void foldedChanged();
    void subjectChanged();
    void keepsKeysChanged();
    /// People have pressed Escape, or B on a gamepad, and nothing in it has a use for that.
    void cancelled();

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
