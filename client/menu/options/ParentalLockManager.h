#pragma once

#include "client/menu/options/GrownUpQuestion.h"
#include "client/ports/menu/Options.h"

namespace ulvar {

/// The parental lock. Its question closes after one answer, right or wrong. In this edition the lock is open, so only
/// `Show` asks the question.
class ParentalLockManager : public GrownUpQuestion, public ports::ParentalLockManager {
    Q_OBJECT
    QML_ELEMENT
    /// Whether the next right answer opens the lock until the program ends.
    Q_PROPERTY(bool opensForGood MEMBER opensForGood_ NOTIFY changed)

public:
    void Show(const std::function<void()>& pass);
    Q_INVOKABLE void ask() {
        Show([this] { Q_EMIT passed(); });
    }

    void confirm(const QString& answer) override;

Q_SIGNALS:
    void passed();

private:
    bool opensForGood_ = false;
    std::function<void()> pass_;
};

}  // namespace ulvar
