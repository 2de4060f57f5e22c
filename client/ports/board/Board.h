#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "client/ports/game/Panels.h"

#include <QColor>
#include <functional>
#include <map>

namespace ulvar::ports {

/// One view of the board. The game screen has two: its own and the smaller one in the history panel.
class MapViewController : public GameView {
public:
    virtual void ClearActionsAndHighlights() {}

    /// Hexes where something can be done, outright or after an exchange. A tap on one still does what it did before.
    struct Offers {
        Bitboard Open;
        Bitboard AfterExchange;
        /// Neither ringed nor veiled.
        Bitboard Bright;
    };
    /// Rings them and veils the rest.
    virtual void SetHighlights(const Offers& offers) {}
    /// No rings and no veil; a tap still does what it did before.
    virtual void ClearHighlights() {}
    /// The white ring that stays while a hex is chosen; -1 takes it away.
    virtual void ShowFixedSelector(int hexId) {}

    virtual void SetOriginalStructures(bool retro) {}
    /// Tilts the board or lays it flat, and keeps the choice as the preference "3DMap".
    virtual void Set3D(bool tilted) {}

    /// Somebody speaks of these hexes: white rings around them, and a veil over the rest. An empty set ends it.
    virtual void SpeakOf(const Bitboard& hexes) {}
    /// Lights the floor of hexes, such as a range around a building. An empty list takes all of it away.
    virtual void LightFloor(const std::map<int, QColor>& colors) {}

    // Decisions. Each shows the prompt and the hexes that can be chosen and waits for a pick, which answers the pending
    // decision through the port and clears both views.
    virtual void DoBuildMine(const Guid& playerId, int freeSteps, int bonusRange) {}
    /// The hex tells which of the two was meant; its action's index is answered first.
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

    // Animations. They redraw their hex, and end at once when animations are skipped.
    virtual Promise<> AnimatePlaceStructure(Coordinate location, Structure structure) { return Resolved(); }
    virtual Promise<> AnimateDowngradeStructure(Coordinate location) { return Resolved(); }
    virtual Promise<> AnimatePlaceDeraridMine(Coordinate location) { return Resolved(); }
    virtual Promise<> AnimatePlaceSatellite(Coordinate location, int seat) { return Resolved(); }
    virtual Promise<> AnimateConvertTransdim(Coordinate location) { return Resolved(); }
    virtual Promise<> AnimateDestroyPlanet(Coordinate location) { return Resolved(); }
};

/// The banners over the board. Each promise ends when its banner has left.
class UlvarOverlaysManager : public Port<UlvarOverlaysManager> {
public:
    /// A negative index stands for the set-up.
    virtual Promise<> AnimateNewRound(int index) { return Resolved(); }
    virtual Promise<> AnimateNewTurn(const Player& player) { return Resolved(); }
    virtual Promise<> AnimateYourTurn() { return Resolved(); }
    /// No banner stays from the game before.
    virtual void Reset() {}
};

class GameCamera : public Port<GameCamera> {
public:
    virtual void ResetCamera() {}
};

}  // namespace ulvar::ports
