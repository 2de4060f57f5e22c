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
    /// Shows what an opponent is about to do, until it has been played: the sign of a building or a track. A shared or
    /// special action is passed as well. An empty sign removes it.
    virtual void ShowAction(const QString& sign, const ActionPtr& action = {}) {}
    /// Opens the player's faction board, or the choice of a faction if the player has none yet.
    virtual void ContentClicked() {}

    /// How much power changes bowls, and where the brainstone was and is, as in Player::BrainstoneLocation.
    struct PowerMoves {
        int Bowl1To2 = 0;
        int Bowl2To3 = 0;
        int Bowl3To1 = 0;
        int OldBrainstoneLocation = Player::NoBrainstone;
        int NewBrainstoneLocation = Player::NoBrainstone;
    };
    /// Where the strip shows the brainstone, as in Player::BrainstoneLocation.
    virtual int Brainstone() const { return Player::NoBrainstone; }
    // Each animation has a short pause before and after it, and ends at once while animations are skipped.
    virtual Promise<> AnimateResources(const ResourceList& resources, const PowerMoves& power, bool gain) {
        return Resolved();
    }
    /// Called when the player gains more than can be held. The next animation of a gain leaves this amount out.
    virtual void LoseExcess(const ResourceAndAmount& lost) {}
    virtual Promise<> AnimateMovePower(Resource fromResource, Resource toResource, int amount) { return Resolved(); }
    virtual Promise<> AnimateGainStandardTechTile(SpecificStandardTechTile id) { return Resolved(); }
    virtual Promise<> AnimateGainAdvancedTechTile(SpecificAdvancedTechTile id) { return Resolved(); }
    virtual Promise<> AnimateGainFederationToken(SpecificFederation id) { return Resolved(); }
    /// Moves a round booster to the player. `oldIndex` is the one that the player gives back; below 0 there is none.
    virtual Promise<> AnimateSelectRoundbooster(int newIndex, int oldIndex) { return Resolved(); }
};

class PlayerInfoManager : public GameView, public Port<PlayerInfoManager> {
public:
    /// The strip of this player. Throws when there is none.
    PlayerInfoController& GetPlayerInfo(const Guid& playerId) {
        if (PlayerInfoController* strip = FindPlayerInfo(playerId)) return *strip;
        throw std::runtime_error("No strip shows player " + playerId.ToString());
    }
    virtual PlayerInfoController* FindPlayerInfo(const Guid& playerId) { return &nobodysStrip_; }

    /// The player from whose point of view the game is shown, whose strip comes first. Empty without a game.
    virtual Guid FocusPlayer() const { return {}; }
    virtual void UpdatePlayerInfos() {}
    virtual void UpdatePlayerSeatOrder(const Guid& playerId) {}
    virtual void SetHomePlanet(PlanetType planetType) {}
    virtual void ShowMaxResources(const Guid& playerId, Resource resource) {}

private:
    PlayerInfoController nobodysStrip_;
};

}  // namespace ulvar::ports
