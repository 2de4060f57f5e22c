/*
 * Holds actions back until a right answer, then runs all that have gathered, including those whose
 * question was cancelled.
 */
#include "client/menu/options/ParentalGateManager.h"

#include "client/core/Preferences.h"

namespace ulvar {

void ParentalGateManager::Show(const std::function<void()>& pass) {
    waiting_.push_back(pass);
    Ask();
}

void ParentalGateManager::confirm(const QString& answer) {
    if (!IsRight(answer)) return;
    Prefs().SetInt(pref::ParentalPermission, 1);
    Panel()->Exit();
    // The list is emptied first, so an action may call `Show` again.
    for (const auto& pass : std::exchange(waiting_, {})) pass();
}

void ParentalGateManager::RevokePermission() { Prefs().SetInt(pref::ParentalPermission, 0); }

}  // namespace ulvar
