#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "client/ports/game/Panels.h"

#include <QString>
#include <stdexcept>

namespace ulvar::ports {

/// The strip that shows one player's resources.
class PlayerInfoController {
public:
    virtual ~PlayerInfoController() = default;
    virtual void SetThinking(bool thinking) {}
    /// What an opponent is doing right now, until it has been played: the sign of a building, a track … An empty one
    /// takes it away. Shared and special actions come along.
    virtual void ShowAction(const QString& sign, const ActionPtr& action = {}) {}
    /// Opens the player's faction board, or the choice of a faction.
    virtual void ContentClicked() {}

    /// Power that moves between the bowls, and where the brainstone goes: bowls 0 to 2, -2 the Vessa area, -1 nowhere.
    struct PowerMoves {
        int Bowl1To2 = 0;
        int Bowl2To3 = 0;
        int Bowl3To1 = 0;
        int OldBrainstoneLocation = -1;
        int NewBrainstoneLocation = -1;
    };
    // Each ends at once when animations are skipped; with `timeBuffer` there is a short rest before and after.
    virtual Promise<> AnimateResources(const ResourceList& resources, const PowerMoves& power, bool gain,
                                       bool timeBuffer) {
        return Resolved();
    }
    /// More than the player can hold. The gain that is shown next comes without it.
    virtual void LoseExcess(const ResourceAndAmount& lost) {}
    virtual Promise<> AnimateMovePower(Resource fromResource, Resource toResource, int amount) { return Resolved(); }
    virtual Promise<> AnimateGainStandardTechTile(SpecificStandardTechTile id, bool timeBuffer) { return Resolved(); }
    virtual Promise<> AnimateGainAdvancedTechTile(SpecificAdvancedTechTile id, bool timeBuffer) { return Resolved(); }
    virtual Promise<> AnimateGainFederationToken(SpecificFederation id, bool timeBuffer) { return Resolved(); }
    /// An old index below 0: the player held none.
    virtual Promise<> AnimateSelectRoundbooster(int newIndex, int oldIndex, bool timeBuffer) { return Resolved(); }
};

class PlayerInfoManager : public GameView, public Port<PlayerInfoManager> {
public:
    /// Throws when no strip shows that player.
    PlayerInfoController& GetPlayerInfo(const Guid& playerId) {
        if (PlayerInfoController* strip = FindPlayerInfo(playerId)) return *strip;
        throw std::runtime_error("No strip shows player " + playerId.ToString());
    }
    virtual PlayerInfoController* FindPlayerInfo(const Guid& playerId) { return &nobodysStrip_; }

    /// Through whose eyes people see the game: the player of the first strip. Nobody's without a game.
    virtual Guid FocusPlayer() const { return {}; }
    virtual void UpdatePlayerInfos() {}
    virtual void UpdatePlayerSeatOrder(const Guid& playerId) {}
    virtual void SetHomePlanet(PlanetType planetType) {}
    virtual void ShowMaxResources(const Guid& playerId, Resource resource) {}

private:
    PlayerInfoController nobodysStrip_;
};

}  // namespace ulvar::ports
