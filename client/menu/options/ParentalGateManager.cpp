#include "client/menu/options/ParentalGateManager.h"

#include "client/core/Preferences.h"

#include <QRandomGenerator>

namespace ulvar {

namespace {

constexpr auto PermissionPreference = "ParentalPermission";

}  // namespace

void ParentalGateManager::Show(const std::function<void()>& pass) {
    waiting_.push_back(pass);
    const int one = QRandomGenerator::global()->bounded(11, 50);
    const int other = QRandomGenerator::global()->bounded(11, 50);
    question_ = QString("%1 + %2 =").arg(one).arg(other);
    answer_ = QString::number(one + other);
    isWrong_ = false;
    Q_EMIT changed();
    tweener_.Enter();
}

void ParentalGateManager::confirm(const QString& answer) {
    isWrong_ = answer != answer_;
    Q_EMIT changed();
    if (isWrong_) return;
    Prefs().SetInt(PermissionPreference, 1);
    tweener_.Exit();
    for (const auto& pass : std::exchange(waiting_, {})) pass();
}

void ParentalGateManager::RevokePermission() { Prefs().SetInt(PermissionPreference, 0); }

}  // namespace ulvar
