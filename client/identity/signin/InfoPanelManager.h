#pragma once

#include "client/foundation/transitions/Tweener.h"

namespace ulvar {

/// A dialog with one message, which stays until the user confirms it.
class InfoPanelManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString text MEMBER text_ NOTIFY changed)

public:
    /// Shows the message. Resolves when the user has confirmed it, or when another message takes its place.
    Promise<> Show(const QString& text) {
        const Deferred<> replaced = std::exchange(confirmed_, {});
        text_ = text;
        Q_EMIT changed();
        tweener_.Enter();
        const Promise<> confirmed = confirmed_;
        replaced.Resolve();
        return confirmed;
    }
    Q_INVOKABLE void confirm() {
        tweener_.Exit();
        confirmed_.Resolve();
    }
    Tweener* Panel() { return &tweener_; }

private:
    Tweener tweener_;
    QString text_;
    Deferred<> confirmed_;
};

}  // namespace ulvar
