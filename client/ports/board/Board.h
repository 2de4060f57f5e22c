#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "client/ports/game/Panels.h"

#include <QColor>
#include <map>

namespace ulvar::ports {

/// A view of the board. The game screen has its own, and the panel of federations has a smaller one.
class MapViewController : public GameView {
public:
    virtual void ClearActionsAndHighlights() {}

    /// Hexes on which the player can do something. `Open`: at once. `AfterExchange`: only after an exchange.
    struct Offers {
        Bitboard Open;
        Bitboard AfterExchange;
        /// Hexes that get no ring, but stay as bright as the offered ones.
        Bitboard Bright;
    };
    /// Puts rings around the offered hexes and darkens the rest of the board. What a tap on a hex does stays the same.
    virtual void SetHighlights(const Offers& offers) {}
    /// Removes all rings and brightens the whole board. What a tap on a hex does stays the same.
    virtual void ClearHighlights() {}
    /// Puts a white ring around the chosen hex; -1 removes the ring.
    virtual void ShowFixedSelector(int hexId) {}

    virtual void SetOriginalStructures(bool retro) {}
    /// Tilts the board or lays it flat, and keeps the choice as the preference "3DMap".
    virtual void Set3D(bool tilted) {}

    /// Points at hexes that a text speaks about: white rings around them, the rest darkened. An empty set ends that.
    virtual void SpeakOf(const Bitboard& hexes) {}
    /// Colours the floor of hexes, such as those within a building's range. An empty map removes all colours.
    virtual void LightFloor(const std::map<int, QColor>& colors) {}

    // Decisions: each function offers the hexes that the player can choose. A tap on one answers the decision.
    virtual void DoBuildMine(const Guid& playerId, int freeSteps, int bonusRange) {}
    /// Offers hexes for a mine and for a Vessa project. The answer begins with the index of the hex's action.
    virtual void DoBuildMineOrStartVessaProject(const Guid& playerId, int freeSteps, int bonusRange,
                                                int buildMineActionIndex, int startVessaProjectActionIndex) {}
    virtual void DoBuildSpaceStation(const Guid& playerId) {}
    virtual void DoConvertTransdim(const Guid& playerId) {}
    virtual void DoDestroyPlanet(const Guid& playerId) {}
    virtual void DoDowngradeResearchLab(const Guid& playerId) {}
    virtual void DoPlaceLostPlanet(const Guid& playerId) {}
    virtual void DoRotateSector(const Guid& playerId) {}
    virtual void DoSelectStartPlanet(const Guid& playerId) {}
    virtual void DoStartVessaProject(const Guid& playerId, int bonusRange) {}
    virtual void DoSwapPlanetaryInstitute(const Guid& playerId) {}

    // Animations: each redraws its hex when it ends. It ends at once while animations are skipped.
    virtual Promise<> AnimatePlaceStructure(Coordinate location, Structure structure) { return Resolved(); }
    virtual Promise<> AnimateDowngradeStructure(Coordinate location) { return Resolved(); }
    virtual Promise<> AnimatePlaceDeraridMine(Coordinate location) { return Resolved(); }
    virtual Promise<> AnimatePlaceSatellite(Coordinate location, int seat) { return Resolved(); }
    virtual Promise<> AnimateConvertTransdim(Coordinate location) { return Resolved(); }
    virtual Promise<> AnimateDestroyPlanet(Coordinate location) { return Resolved(); }
};

/// The banners that announce rounds and turns over the board. Each promise resolves when the banner has disappeared.
class UlvarOverlaysManager : public Port<UlvarOverlaysManager> {
public:
    /// Announces the round with this index; a negative index stands for the set-up before the first round.
    virtual Promise<> AnimateNewRound(int index) { return Resolved(); }
    virtual Promise<> AnimateNewTurn(const Player& player) { return Resolved(); }
    virtual Promise<> AnimateYourTurn() { return Resolved(); }
    /// Removes the announcement of a round or turn that still lies over the board.
    virtual void Reset() {}
};

class GameCamera : public Port<GameCamera> {
public:
    virtual void ResetCamera() {}
};

}  // namespace ulvar::ports
