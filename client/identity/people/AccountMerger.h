#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/identity/People.h"

namespace ulvar {

/// Moves another account into this one. The other one proves itself with its key, which stands in the same dialog
/// there.
class AccountMerger : public Manager, public ports::AccountMerger {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    /// Empty until the platform has told it.
    Q_PROPERTY(QString key MEMBER key_ NOTIFY changed)

public:
    AccountMerger();

    void Show() override;

    Tweener* Panel() { return &tweener_; }
    /// Whether this can be the key of another account.
    Q_INVOKABLE bool accepts(const QString& otherKey) const;
    Q_INVOKABLE void merge(const QString& otherKey);
    Q_INVOKABLE void copyKey();
    /// Says the name of the account and its key apart.
    Q_INVOKABLE void explainKey();
    Q_INVOKABLE void close() { tweener_.Exit(); }

Q_SIGNALS:
    void changed();

private:
    void Forget();

    Tweener tweener_;
    QString key_;
};

}  // namespace ulvar
