/*
 * Stores the choice of quality as 1 or 0, taking 1 when none is stored, and copies it to the
 * theme's `hd` at construction and after each change.
 */
#include "client/foundation/widgets/QualityManager.h"

#include "client/core/Preferences.h"
#include "client/stage/Scene.h"

namespace ulvar {

namespace {

void Show(bool high) {
    if (Scene* scene = Scene::InstanceOrNull()) scene->Theme().setProperty("hd", high);
}

}  // namespace

QualityManager::QualityManager() { Show(QualitySetting()); }

bool QualityManager::QualitySetting() const { return Prefs().GetInt(pref::HighQuality, 1) == 1; }

void QualityManager::SetQualitySetting(bool high) {
    Prefs().SetInt(pref::HighQuality, high);
    Show(high);
    Q_EMIT changed();
}

}  // namespace ulvar
