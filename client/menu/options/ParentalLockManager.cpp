/*
 * Asks a sum and runs the latest action after a right answer.
 */
#include "client/menu/options/ParentalLockManager.h"

#include "client/core/ParameterHolder.h"

namespace ulvar {

void ParentalLockManager::Show(const std::function<void()>& pass) {
    pass_ = pass;
    opensForGood_ = false;
    Ask();
}

void ParentalLockManager::confirm(const QString& answer) {
    const bool isRight = IsRight(answer);
    if (isRight && opensForGood_) ParameterHolder::ParentalLockOn = false;
    // The answer is judged at once, but the action waits until the panel has closed.
    Panel()->Exit().Done(this, [this, isRight] {
        if (isRight) pass_();
    });
}

}  // namespace ulvar
