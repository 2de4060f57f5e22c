#include "client/board/MapViewController.h"

#include "client/board/BoardPlane.h"
#include "client/commands/core/GameHolder.h"
#include "client/core/Preferences.h"
#include "client/foundation/widgets/Pulse.h"

namespace ulvar {

MapViewController::MapViewController() = default;

double MapViewController::PulseStrength() const { return EasingHelper::Sin(1, 0.5); }

void MapViewController::SetRings(Rings rings, int chosen) {
    rings_ = std::move(rings);
    chosen_ = chosen;
    bright_ = {};
    for (const auto& [hex, ring] : rings_) bright_.turnOn(hex);
    veil_ = rings_.empty() ? 0 : 1;
    Q_EMIT ringsChanged();
}

void MapViewController::LinkToModel(const GamePtr& game) {
    look_ = BoardLook::Of(*game);
    camera_.SetBoardMiddle(BoardPlane::BoundsOf(game->Map.HexesInPlay).center());
    Q_EMIT lookChanged();
}

void MapViewController::UpdateView() {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    if (!game) return;
    BoardLook look = BoardLook::Of(*game->Data);
    if (look == look_) return;
    look_ = std::move(look);
    Q_EMIT lookChanged();
}

void MapViewController::SetOriginalStructures(bool retro) {
    if (retro == std::exchange(hasOldBuildings_, retro)) return;
    Q_EMIT lookChanged();
}

void MapViewController::Set3D(bool tilted) {
    if (tilted == camera_.IsTilted()) return;
    camera_.Set3D(tilted);
    Prefs().SetInt("3DMap", tilted);
}

}  // namespace ulvar
