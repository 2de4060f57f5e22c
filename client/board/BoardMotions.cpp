/*
 * Shows new pieces and changed planets as motions on the board. Each of the public animations goes
 * through Animate, which updates the look, adds a Motion, darkens the other hexes for a moment and
 * starts a tween that changes the motion's scale and flash until it ends. The returned promise
 * resolves when the tween is over, or at once when animations are skipped. ShownLater works beside
 * this: it names the hexes whose change still waits in the queue, so that UpdateView doesn't
 * reveal them early.
 */
#include "client/board/MapViewController.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/GameHolder.h"
#include "client/foundation/transitions/Animations.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/History.h"

#include <cmath>
#include <numbers>

/// How new pieces appear on the board and planets change.
namespace ulvar {

namespace {

constexpr double g_pieceSeconds = 1.5;
constexpr double g_planetSeconds = 0.75;
constexpr double g_veiledSeconds = 1;

/// The size of a new piece after so many seconds. It grows to twice its size and settles, with a rest before and after.
double SizeOfNewPiece(double seconds) {
    // The piece grows from 0.25 to 0.75 seconds and settles until 1.25. At 0.5 seconds it has 1.41
    // times its size, at 0.75 twice its size, and from 1.25 on its own size.
    const double growing = std::clamp((seconds - 0.25) / 0.5, 0.0, 1.0);
    const double settling = std::clamp((seconds - 0.75) / 0.5, 0.0, 1.0);
    if (growing < 1) return 2 * std::sin(growing * std::numbers::pi / 2);
    return 2 - (1 - std::cos(settling * std::numbers::pi)) / 2;
}

/// A changed planet's size after so many seconds. It swells by a quarter and settles, with a rest before and after.
double SizeOfChangedPlanet(double seconds) {
    // The swelling lasts from 0.125 to 0.625 seconds and is strongest in its middle, at 0.375
    // seconds, with a size of 1.25.
    const double way = std::clamp((seconds - 0.125) / 0.5, 0.0, 1.0);
    return 1 + 0.25 * std::sin(way * std::numbers::pi);
}

// Tries the command as each of the listed types. The cast gives null for a command of another
// type, which then adds nothing. A listed type needs a `Location`.
template <typename... Commands>
void AddPlaceOf(const ICommand& command, Bitboard& places) {
    const auto add = [&](const auto* building) {
        if (building) places.turnOn(MapController::GetHexId(building->Location));
    };
    (add(dynamic_cast<const Commands*>(&command)), ...);
}

}  // namespace

Bitboard MapViewController::ShownLater() const {
    Bitboard places;
    const Dispatcher* queues = Dispatcher::InstanceOrNull();
    // A moment of the history is shown complete, whatever still waits in the queue.
    if (!queues || ports::HistoryPanelManager::Instance().Moment()) return places;
    for (const CommandPtr& command : queues->QueuedDisplays()) {
        AddPlaceOf<DisplayPlaceStructureFreelyCommand, DisplayBuildMineCommand, DisplayConvertTransdimCommand>(*command,
                                                                                                               places);
    }
    return places;
}

Promise<> MapViewController::Animate(Coordinate location, const char* sound, Motion motion) {
    // The look has to contain the new piece before it can move, and it must be updated even if the
    // animation is skipped.
    UpdateView();
    if (AreAnimationsSkipped()) return Resolved();
    if (*sound) ports::SoundManager::Instance().Play(sound);
    motion.Hex = MapController::GetHexId(location);
    motion.Scale = 0;
    motion.Flash = 0;
    motions_.push_back(motion);
    Q_EMIT motionsChanged();

    // The veil covers the rest of the board for a moment.
    Bitboard bright = unveiling_.IsWaiting() ? BrightHexes() : Bitboard();
    bright.turnOn(motion.Hex);
    SetRings({}, bright, true);
    // Each new motion starts the wait again, so the veil lifts a while after the last one. Hexes
    // of motions within that time stay bright together.
    unveiling_.Cancel();
    unveiling_ = FrameLoop::Instance().After(AtChosenSpeed(g_veiledSeconds), this, [this] {
        // Rings that were set in the meantime belong to something else, so their light stays.
        if (GetRings().empty()) ClearHighlights();
    });

    const Deferred<> ended;
    const bool isPlanet = motion.What == Motion::Part::Planet;
    const double length = isPlanet ? g_planetSeconds : g_pieceSeconds;
    // The motion is looked up anew each time, because other motions that start or end move the
    // elements of the vector.
    const auto find = [this, hex = motion.Hex, what = motion.What] {
        return std::ranges::find_if(motions_, [=](const Motion& one) { return one.Hex == hex && one.What == what; });
    };
    const auto move = [=, this](double way) {
        const auto moving = find();
        if (moving == motions_.end()) return;
        moving->Scale = isPlanet ? SizeOfChangedPlanet(way * length) : SizeOfNewPiece(way * length);
        // The flash begins after a third of the motion and is over after five sixths. For a piece
        // of 1.5 seconds, that is from 0.5 to 1.25 seconds.
        moving->Flash = std::clamp(2 * way - 2.0 / 3, 0.0, 1.0);
        Q_EMIT moved();
    };
    const auto end = [=, this] {
        const auto moving = find();
        if (moving != motions_.end()) motions_.erase(moving);
        Q_EMIT motionsChanged();
        ended.Resolve();
    };
    std::erase_if(tweens_, [](const Tween& tween) { return !tween.IsRunning(); });
    tweens_.emplace_back(AtChosenSpeed(length), QEasingCurve::Linear, this, move, end);
    return ended;
}

void MapViewController::EndMotions() {
    // The list is emptied first, so that a motion which starts when another ends goes into a new
    // list and doesn't disturb this loop.
    for (Tween& tween : std::exchange(tweens_, {})) tween.LeapToEnd();
}

Promise<> MapViewController::AnimatePlaceStructure(Coordinate location, Structure structure) {
    const bool isNew = structure == Structure::Mine || structure == Structure::None;
    return Animate(location, isNew ? "Build" : "Upgrade", {});
}

Promise<> MapViewController::AnimateDowngradeStructure(Coordinate location) {
    return Animate(location, "Downgrade", {});
}

Promise<> MapViewController::AnimatePlaceDeraridMine(Coordinate location) {
    return Animate(location, "Build", {.What = Motion::Part::SecondMine});
}

Promise<> MapViewController::AnimatePlaceSatellite(Coordinate location, int seat) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const Player& owner = game.Players[game.PlayerGuidsSorted.at(seat)];
    // PaintPiece compares this owner with those of the satellites on the hex, so that only the new
    // one grows.
    return Animate(location, "", {.What = Motion::Part::Satellite, .Owner = owner.HomePlanet});
}

Promise<> MapViewController::AnimateConvertTransdim(Coordinate location) {
    return Animate(location, "Vessaform", {.What = Motion::Part::Planet});
}

Promise<> MapViewController::AnimateDestroyPlanet(Coordinate location) {
    // The caller doesn't wait for this animation, so the next command may start before its end.
    Animate(location, "Destroy", {.What = Motion::Part::Planet});
    return Resolved();
}

}  // namespace ulvar
