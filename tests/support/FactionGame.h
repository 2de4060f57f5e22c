#pragma once

#include "rules/content/FactionFactory.h"
#include "rules/economy/PlayerController.h"
#include "tests/support/ResourceGame.h"

namespace ulvar {

/// A game whose first player has the whole board of a faction, but only the resources named.
struct FactionGame : ResourceGame {
    explicit FactionGame(Faction faction, const ResourceList& held = {}, const std::string& power = "0 0 0 0")
        : ResourceGame(power) {
        const auto tokens = player.Resources;
        const int brainstone = player.BrainstoneLocation;
        PlayerController::CreateBasePlayerInfo(player);
        FactionFactory::AddFactionToPlayer(game, player, faction);
        queue.clear();
        player.Resources = tokens;
        player.BrainstoneLocation = brainstone;
        for (const ResourceAndAmount& entry : held) player.Resources[entry.Resource] = entry.Amount;
    }

    /// With everything that the faction's institute gives, as if it had been built.
    void GainInstitute() {
        player.Resources[Resource::PlanetaryInstitute] = 1;
        for (const ActionPtr& gift : player.BuildPlanetaryInstituteAction->FollowUpActions)
            if (gift->Type != ActionType::SpendResource) Run(gift);
    }
};

}  // namespace ulvar
