/*
 * Asks for a random sum and compares the answer as text, so "042" is wrong where "42" is right.
 */
#include "client/menu/options/GrownUpQuestion.h"

#include <QRandomGenerator>

namespace ulvar {

void GrownUpQuestion::Ask() {
    // The upper bound is exclusive, so the numbers run from 11 to 49.
    const int one = QRandomGenerator::global()->bounded(11, 50);
    const int other = QRandomGenerator::global()->bounded(11, 50);
    question_ = QString("%1 + %2 =").arg(one).arg(other);
    answer_ = QString::number(one + other);
    isWrong_ = false;
    Q_EMIT changed();
    tweener_.Enter();
}

bool GrownUpQuestion::IsRight(const QString& answer) {
    isWrong_ = answer != answer_;
    Q_EMIT changed();
    return !isWrong_;
}

}  // namespace ulvar
