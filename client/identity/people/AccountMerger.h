#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/identity/People.h"

namespace ulvar {

/// Moves another account into this one. The user types the other account's key, which this same dialog shows on a
/// device where the other account is signed in.
class AccountMerger : public Manager, public ports::AccountMerger {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    /// The key of the user's own account. Empty until the platform has told it.
    Q_PROPERTY(QString key MEMBER key_ NOTIFY changed)

public:
    AccountMerger();

    void Show() override;

    Tweener* Panel() { return &tweener_; }
    /// Whether the text can be the key of another account.
    Q_INVOKABLE bool accepts(const QString& otherKey) const;
    Q_INVOKABLE void merge(const QString& otherKey);
    Q_INVOKABLE void copyKey();
    /// Shows the two parts of the own key, the account's name and the secret, in a message.
    Q_INVOKABLE void explainKey();
    Q_INVOKABLE void close() { tweener_.Exit(); }

private:
    void Forget();

    Tweener tweener_;
    QString key_;
};

}  // namespace ulvar
