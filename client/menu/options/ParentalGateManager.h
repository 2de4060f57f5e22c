#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Options.h"

namespace ulvar {

/// Asks a question that only grown-ups can answer, and then does what waits behind it.
class ParentalGateManager : public Manager, public ports::ParentalGateManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString question READ Question NOTIFY changed)
    Q_PROPERTY(bool wrong READ IsWrong NOTIFY changed)

public:
    void Show(const std::function<void()>& pass) override;
    void RevokePermission() override;

    Tweener* Panel() { return &tweener_; }
    const QString& Question() const { return question_; }
    bool IsWrong() const { return isWrong_; }

    Q_INVOKABLE void confirm(const QString& answer);
    /// What waits goes on waiting, for the next right answer.
    Q_INVOKABLE void cancel() { tweener_.Exit(); }

Q_SIGNALS:
    void changed();

private:
    Tweener tweener_;
    QString question_;
    QString answer_;
    bool isWrong_ = false;
    std::vector<std::function<void()>> waiting_;
};

}  // namespace ulvar
