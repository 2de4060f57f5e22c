/*
 * Keeps a picture of one hex, hex_, and animates single pieces in it. CloseUpOf() computes the
 * picture from the game, and Renew() stores it unless a motion is running. While a piece moves,
 * QML reads its index and size from moving_ and movingSize_, and the end of the motion draws the
 * picture again. Growing needs the new picture before the motion starts, whereas shrinking needs
 * the old one. The promises let a caller wait for a motion and are resolved at once when there is
 * nothing to animate.
 */
#include "client/game/actions/PlanetDetailPanelManager.h"

#include "client/board/BoardLook.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/transitions/Animations.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Screen.h"
#include "client/stage/SignImage.h"

namespace ulvar {

namespace {

void RingInWhite(int hexId) { ports::MainGameScreenManager::Instance().Map().ShowFixedSelector(hexId); }

/// The signs of the buildings that were built here one after the other, up to the present building.
QStringList BuiltInTurn(const Hex& hex, const QString& building, const Player& owner) {
    // An academy normally gives mine, trading-station, research-lab, academy. For Rarudir the lab
    // comes before the planetary institute instead, so their academy gives mine, trading-station,
    // academy.
    const bool isRarudir = owner.Faction == Faction::Rarudir;
    const Structure built = hex.Structure;
    // Pieces without a structure, such as a space station, have no earlier stages.
    if (built == Structure::None || built == Structure::Mine) return {building};
    QStringList all{"mine"};
    if (built != Structure::TradingStation) all << "trading-station";
    const bool neededLab = built == (isRarudir ? Structure::PlanetaryInstitute : Structure::Academy);
    if (neededLab) all << "research-lab";
    return all << building;
}

HexCloseUp CloseUpOf(const Game& game, int hexId) {
    const Hex& hex = game.Map.Hexes[hexId];
    const HexLook look = HexLook::Of(game, hexId);
    HexCloseUp closeUp;
    // Names and Homes get one entry for each call, however many signs it adds, so they stay
    // parallel to each other but not to Pieces.
    const auto add = [&](const Player& owner, const QStringList& signs) {
        for (const QString& sign : signs) closeUp.Pieces.push_back({sign, +owner.HomePlanet});
        closeUp.Names << NameOnScreen(game, owner);
        closeUp.Homes << +owner.HomePlanet;
    };
    if (look.Planet == PlanetType::None) {
        for (const Guid& player : game.PlayerGuidsSorted) {
            if (Contains(look.Satellites, game.Players[player].HomePlanet)) add(game.Players[player], {"satellite"});
        }
    } else {
        closeUp.Planet = +look.Planet;
    }
    // The primary owner is looked up only after this check, as a hex without a building need not
    // have one.
    if (look.Building.isEmpty()) return closeUp;
    const Player& owner = game.Players[hex.PrimaryOwner];
    // Planet is still -1 in empty space, so a building there shows its owner's name but sets no
    // seat.
    if (closeUp.Planet >= 0) closeUp.Seat = IndexOf(game.PlayerGuidsSorted, owner.Id);
    add(owner, BuiltInTurn(hex, look.Building, owner));
    if (!hex.SecondaryOwner.IsEmpty()) add(game.Players[hex.SecondaryOwner], {"mine"});
    return closeUp;
}

}  // namespace

void PlanetDetailPanelManager::ShowPlanetDetail(int hexId) {
    if (!ShownGame()) return;
    // A motion that belongs to the previous hex must end first, because Renew() keeps the old
    // picture while one is running.
    if (std::exchange(hexId_, hexId) != hexId) motion_.LeapToEnd();
    RingInWhite(hexId);
    Draw();
    Show();
}

/// Updates the close-up, unless one of its pieces is moving.
void PlanetDetailPanelManager::Draw() {
    if (Renew()) Q_EMIT changed();
}

bool PlanetDetailPanelManager::Renew() {
    const std::shared_ptr<const Game> game = ShownGame();
    return game && hexId_ >= 0 && !motion_.IsRunning() && Replace(hex_, CloseUpOf(*game, hexId_));
}

/// The game is ahead of the screen, so the close-up waits until everything before has been shown.
void PlanetDetailPanelManager::UpdateView() {
    if (shown_) Dispatcher::Instance().AllShown().Done(this, [this] { Redraw(); });
}

void PlanetDetailPanelManager::Hide() {
    // The id is cleared before anything else, so a second or nested call stops at the check below.
    // The old id is still needed for CancelOn().
    const int hex = std::exchange(hexId_, -1);
    if (hex < 0) return;
    GamePanel::Hide();
    RingInWhite(-1);
    ports::Bar().CancelOn(hex);
}

void PlanetDetailPanelManager::Reset() {
    GamePanel::Reset();
    Hide();
}

// Animations of pieces on the hex

Promise<> PlanetDetailPanelManager::Move(int piece, const std::function<double(double way)>& sizeAt) {
    constexpr double rest = 0.25;
    constexpr double length = 1.5;
    const Deferred<> ended;
    // Set before move(0), so that the first signal already carries the right piece together with
    // its starting size.
    moving_ = piece;
    const auto move = [this, sizeAt](double way) {
        // The piece holds its starting size for the first 0.25 of 1.75 seconds at normal speed,
        // then covers the whole curve. At way 0.5 this gives (0.875 - 0.25) / 1.5, about 0.42.
        movingSize_ = sizeAt(std::max(0.0, (way * (rest + length) - rest) / length));
        Q_EMIT moved();
    };
    move(0);
    motion_ = Tween(AtChosenSpeed(rest + length), QEasingCurve::Linear, this, move, [this, ended] {
        moving_ = -1;
        Q_EMIT moved();
        // Changes that came during the motion were held back by Renew(), so the picture is drawn
        // again before the waiting code goes on.
        Draw();
        ended.Resolve();
    });
    return ended;
}

Promise<> PlanetDetailPanelManager::Grow(const QString& sign, const Guid& owner) {
    // The earlier motion has to end before Draw() can bring in the new piece, which the loop below
    // then looks for.
    motion_.LeapToEnd();
    Draw();
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* builder = game ? game->Players.Find(owner) : nullptr;
    if (!builder || AreAnimationsSkipped()) return Resolved();
    for (int i = 0; i < hex_.Pieces.size(); i++) {
        const CloseUpPiece& piece = hex_.Pieces[i];
        // The owner's home planet tells apart equal signs of two players on one hex. The sign is
        // compared by its beginning, so a longer sign that starts with the building's name matches
        // too.
        if (piece.Kind != +builder->HomePlanet || !piece.Sign.startsWith(sign)) continue;
        // OutBack goes a little beyond full size before it settles at 1.
        return Move(i, [](double way) { return QEasingCurve(QEasingCurve::OutBack).valueForProgress(way); });
    }
    return Resolved();
}

Promise<> PlanetDetailPanelManager::AnimateBuildStructure(Structure structure) {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game || hexId_ < 0) return Resolved();
    const Hex& hex = game->Map.Hexes[hexId_];
    // Structure::None stands for the two pieces that are not structures. The hex itself tells
    // which of them was placed.
    const QString sign = structure != Structure::None ? SignNamedAfter(NameOf(structure))
                         : hex.HasSpaceStation        ? QStringLiteral("space-station")
                                                      : QStringLiteral("vessaformer");
    return Grow(sign, hex.PrimaryOwner);
}

Promise<> PlanetDetailPanelManager::AnimateBuildDeraridMine() {
    const std::shared_ptr<const Game> game = ShownGame();
    // The mine of the secondary owner stands beside the primary owner's building, so it is sought
    // under that player's home planet.
    return game && hexId_ >= 0 ? Grow("mine", game->Map.Hexes[hexId_].SecondaryOwner) : Resolved();
}

Promise<> PlanetDetailPanelManager::AnimateBuildSatellite(int seat) {
    const std::shared_ptr<const Game> game = ShownGame();
    return game ? Grow("satellite", game->PlayerGuidsSorted.at(static_cast<std::size_t>(seat))) : Resolved();
}

Promise<> PlanetDetailPanelManager::AnimateDowngradeStructure() {
    // Unlike Grow(), this does not call Draw() before the search, because the lab must still be in
    // the picture in order to shrink. Move() draws the new state at its end.
    motion_.LeapToEnd();
    const auto lab = std::ranges::find(hex_.Pieces, QStringLiteral("research-lab"), &CloseUpPiece::Sign);
    if (lab == hex_.Pieces.end() || AreAnimationsSkipped()) return Draw(), Resolved();
    // InBack dips below 0 at first, so the piece swells slightly before it shrinks from 1 to 0.
    return Move(static_cast<int>(lab - hex_.Pieces.begin()),
                [](double way) { return 1 - QEasingCurve(QEasingCurve::InBack).valueForProgress(way); });
}

}  // namespace ulvar
