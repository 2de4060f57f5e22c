/*
 * Holds what a view of the board shows and tells the view when it changes. UpdateView builds a new
 * look from the shown game and compares it with the last one, so that an update without visible
 * effect sends nothing. Rings, floor lights and the chosen hex share one signal, while the veil
 * has its own because it fades over several frames.
 */
#include "client/board/BoardModel.h"

#include "client/board/BoardPlane.h"
#include "client/commands/core/GameHolder.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr double g_veilSeconds = 0.25;

}  // namespace

void BoardModel::LinkToGame(const GamePtr& game) {
    if (!game) return;
    // Two lessons can have the same id but different boards, so the middle of the board is computed each time.
    camera_.SetBoardMiddle(BoardPlane::BoundsOf(game->Map.HexesInPlay).center());
    // Without this, UpdateView could carry hexes of the previous board over to the new one, since
    // it looks them up by id alone.
    look_ = {};
    UpdateView();
}

void BoardModel::UpdateView() {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game) return;
    BoardLook look = BoardLook::Of(*game);
    const Bitboard later = ShownLater();
    for (HexLook& hex : look.Hexes) {
        const HexLook* before = later.bitOn(hex.Id) ? look_.Find(hex.Id) : nullptr;
        if (before) hex = *before;
    }
    if (look == look_) return;
    look_ = std::move(look);
    Q_EMIT lookChanged();
}

void BoardModel::SetOriginalStructures(bool retro) {
    if (retro == std::exchange(hasOldBuildings_, retro)) return;
    Q_EMIT lookChanged();
}

const Rings& BoardModel::GetRings() const {
    static const Rings none;
    return isLightAside_ ? none : rings_;
}

Rings BoardModel::Offered() const {
    Rings offered = GetRings();
    // This relies on the order of the values of Ring: those after Exchange can't be chosen.
    std::erase_if(offered, [](const auto& hex) { return hex.second == Ring::None || hex.second > Ring::Exchange; });
    return offered;
}

void BoardModel::SetRings(Rings rings, const Bitboard& bright, bool veiled) {
    // This comes before the comparison, because the veil can change while rings and bright hexes
    // stay the same.
    Veil(veiled ? 1 : 0);
    if (rings == rings_ && bright == bright_) return;
    rings_ = std::move(rings);
    bright_ = bright;
    Q_EMIT ringsChanged();
}

void BoardModel::PutLightAside(bool aside) {
    if (aside == std::exchange(isLightAside_, aside)) return;
    Q_EMIT ringsChanged();
    Q_EMIT veilChanged();
}

void BoardModel::ShowFixedSelector(int hexId) {
    if (hexId == std::exchange(chosen_, hexId)) return;
    Q_EMIT ringsChanged();
}

void BoardModel::SpeakOf(const Bitboard& hexes) {
    Rings rings;
    for (const int hex : Hexes(hexes)) rings[hex] = Ring::Chosen;
    const bool speaks = !rings.empty();
    // When the speech ends, the old bright hexes stay in place, so that they don't darken while
    // the veil fades out.
    SetRings(std::move(rings), speaks ? hexes : bright_, speaks);
}

void BoardModel::LightFloor(const std::map<int, QColor>& colors) {
    if (colors == floorLights_) return;
    floorLights_ = colors;
    Q_EMIT ringsChanged();
}

void BoardModel::Veil(double strength) {
    veilGoal_ = strength;
    if (veil_ == strength || veiling_.IsWaiting()) return;
    veiling_ = FrameLoop::Instance().EveryFrame(FrameStage::Motion, this, [this](double seconds) {
        const double step = seconds / g_veilSeconds;
        // The veil moves by at most one step and lands exactly on its goal, which the next
        // comparison needs. From 0.5 towards 1, a frame of 0.05 seconds has a step of 0.2 and
        // gives 0.7.
        veil_ = std::clamp(veilGoal_, veil_ - step, veil_ + step);
        if (veil_ == veilGoal_) veiling_.Cancel();
        Q_EMIT veilChanged();
    });
}

}  // namespace ulvar
