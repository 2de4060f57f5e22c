#pragma once

#include "client/foundation/transitions/Tweener.h"

namespace ulvar {

/// Asks a question that only grown-ups can answer.
class GrownUpQuestion : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("There are several, which take the answer in their own ways")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString question READ Question NOTIFY changed)
    Q_PROPERTY(bool wrong READ IsWrong NOTIFY changed)

public:
    Tweener* Panel() { return &tweener_; }
    const QString& Question() const { return question_; }
    bool IsWrong() const { return isWrong_; }

    Q_INVOKABLE virtual void confirm(const QString& answer) = 0;
    Q_INVOKABLE void cancel() { tweener_.Exit(); }

protected:
    void Ask();
    /// Whether the answer is right. `IsWrong` remembers the result.
    bool IsRight(const QString& answer);

private:
    Tweener tweener_;
    QString question_;
    QString answer_;
    bool isWrong_ = false;
};

}  // namespace ulvar
