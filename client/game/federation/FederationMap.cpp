/*
 * Keeps the viewer's selection of hexes for a federation and draws it together with the powers and
 * federations of the lit player, who may be somebody else. Click and SetSelected change the
 * selection through Toggle, which applies the rules on what may be taken. Select starts from
 * nothing and uses the same path for a whole list. After each change, ShowPlan compares the new
 * picture with the last one and reports a difference, and selectionChanged tells listeners to read
 * Selected and SelectedPower again.
 */
#include "client/game/federation/FederationMap.h"

#include "client/commands/core/GameHolder.h"
#include "client/ports/game/Players.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/board/FederationTerms.h"

#include <algorithm>

namespace ulvar {

namespace {

// The viewer is the player in focus. The result is nullptr if that player isn't in this game, so
// callers have to check it.
const Player* ViewerIn(const Game& game) {
    return game.Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer());
}

// A hex can have two owners, and for each of them it counts as their own.
bool IsOwner(const Player& player, const Hex& hex) {
    return hex.PrimaryOwner == player.Id || hex.SecondaryOwner == player.Id;
}

/// The power that the hex counts for a federation of the player.
int PowerOf(const Player& player, const Hex& hex) {
    return IsOwner(player, hex) ? MapController::PowerLevelFor(player, hex) : 0;
}

/// Whether the player has a building on the hex that can be part of a federation.
bool HasBuilding(const Player& player, const Hex& hex) {
    return IsOwner(player, hex) && hex.Structure != Structure::None;
}

}  // namespace

FederationMap::FederationMap() {
    Camera().LieFlat();
    SetRings({}, {}, true);
}

void FederationMap::LinkToGame(const GamePtr& game) {
    // The numbers of selected hexes mean nothing in another game, so the selection isn't carried
    // over.
    selection_ = {};
    BoardModel::LinkToGame(game);
}

void FederationMap::UpdateView() {
    BoardModel::UpdateView();
    ShowPlan();
}

// Changes whose powers and federations are lit. The selection stays with the viewer.
void FederationMap::LightUp(const Guid& player) {
    litPlayer_ = player;
    ShowPlan();
}

void FederationMap::ShowPlan() {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game) return;
    FederationPlan plan;
    // In the log, the map may show a moment at which no factions were chosen yet.
    const Player* viewer = ViewerIn(*game);
    // The selection is drawn in the colour of the home planet, so without one it is left out of
    // the plan but stays stored.
    if (viewer && viewer->HomePlanet != PlanetType::None) {
        plan.Selection = selection_;
        plan.Owner = viewer->HomePlanet;
    }
    if (const Player* lit = game->Players.Find(litPlayer_)) {
        plan.Shown = lit->HomePlanet;
        for (const int hex : game->Map.HexesInPlay) {
            const int power = PowerOf(*lit, game->Map.Hexes[hex]);
            if (power > 0) plan.Power[hex] = power;
            if (Contains(game->Map.Hexes[hex].InFederations, lit->Id)) plan.Federations.turnOn(hex);
        }
    }
    // An unchanged plan ends here without a signal, so ShowPlan can be called after any event at
    // little cost.
    if (plan == plan_) return;
    plan_ = plan;
    Q_EMIT lookChanged();
}

// The selected hexes

Rings FederationMap::Offered() const {
    Rings offered;
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* player = game ? ViewerIn(*game) : nullptr;
    if (!player) return offered;
    for (const int id : game->Map.HexesInPlay) {
        const Hex& hex = game->Map.Hexes[id];
        // Hexes that already belong to a federation of the viewer aren't offered again.
        if (Contains(hex.InFederations, player->Id)) continue;
        if (HasBuilding(*player, hex)) {
            offered[id] = Ring::Open;
        } else if (hex.Planet == PlanetType::None) {
            // Empty space is listed without a visible ring: it can be tapped, but doesn't stand
            // out like a building. Planets without a building of the viewer are not listed at all.
            offered[id] = Ring::None;
        }
    }
    return offered;
}

void FederationMap::Click(int hex, QPointF) {
    if (hex < 0 || !ports::TutorialManager::Instance().Allows(Step::ToggleFederationHex, hex)) return;
    // The state is flipped: a hex that is off now gets selected. The tutorial is asked before the
    // change and told after it.
    SetSelected(hex, selection_.bitOff(hex));
    ports::TutorialManager::Instance().Happened(Step::ToggleFederationHex, hex);
}

void FederationMap::SetSelected(int hex, bool selected) {
    Toggle(hex, selected);
    ShowPlan();
    // Sent even if Toggle refused the hex.
    Q_EMIT selectionChanged();
}

// The hexes are taken one after another, each possibly with its whole group, and the signal
// follows once at the end.
void FederationMap::Select(const std::vector<int>& hexes) {
    selection_ = {};
    for (const int hex : hexes) Toggle(hex, true);
    ShowPlan();
    Q_EMIT selectionChanged();
}

void FederationMap::Toggle(int id, bool selected) {
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* player = game ? ViewerIn(*game) : nullptr;
    if (!player) return;
    const UlvarMap& map = game->Map;
    // The id has to be a hex of the map. Click has already dropped negative numbers.
    const Hex& hex = map.Hexes[id];
    if (hex.Planet != PlanetType::None && !HasBuilding(*player, hex)) return;
    const bool extendsFederation = player->Faction == Faction::Rurud;
    // A hex that touches two or more federations of the viewer is refused, except for Rurud, whose
    // federation may be extended.
    if (!extendsFederation && MapController::ListOfConnectedFederations(map, *player, id).size() > 1) return;

    std::vector<int> group = selected ? MapController::ListOfConnectedPlanetGroups(map, *player, id)
                                      : MapController::ListOfAdjacentSpacesToPlanetGroup(map, *player, id);
    // An empty result means that the hex has no group, so it is switched alone.
    if (group.empty()) group = {id};
    const auto isTaken = [&](int member) { return Contains(map.Hexes[member].InFederations, player->Id); };
    // If 13 in the group 12, 13, 14 is in a federation, Rurud still switches 12 and 14, while for
    // other factions the whole tap has no effect.
    if (extendsFederation) {
        std::erase_if(group, isTaken);
    } else if (std::ranges::any_of(group, isTaken)) {
        return;
    }
    for (const int member : group) {
        const Hex& other = map.Hexes[member];
        // The group is filtered once more, because the check above covered only the tapped hex.
        if (other.Planet != PlanetType::None && !HasBuilding(*player, other)) continue;
        selected ? selection_.turnOn(member) : selection_.turnOff(member);
    }
}

// The order is that of HexesInPlay, not that of the taps.
std::vector<int> FederationMap::Selected() const {
    std::vector<int> hexes;
    if (const std::shared_ptr<const Game> game = ShownGame()) {
        std::ranges::copy_if(game->Map.HexesInPlay, std::back_inserter(hexes),
                             [this](int hex) { return selection_.bitOn(hex); });
    }
    return hexes;
}

int FederationMap::SelectedPower() const {
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* player = game ? ViewerIn(*game) : nullptr;
    int power = 0;
    if (!player) return power;
    // Hexes that the viewer doesn't own add nothing: buildings of power 3 and 1 joined by one such
    // space give 4.
    for (const int hex : Hexes(selection_)) power += PowerOf(*player, game->Map.Hexes[hex]);
    return power;
}

}  // namespace ulvar
