#pragma once

#include "rules/model/Game.h"

#include <span>

/// What a player can pay, gain and expect.
namespace ulvar::PlayerController {

/// A new seat with the base player board and no faction.
Player CreatePlayer(const std::string& playerName, const Guid& playerID);
/// Resets everything that the base player board fixes.
void CreateBasePlayerInfo(Player& player);
/// Builds the player's four upgrade actions anew from the player's building costs.
void CreateUpgradeActions(Player& player);

/// The power that the player can still charge, and can spend now: after burning, and with tokens missing from bowl 2.
int MaxPowerGain(const Player& player);
int MaxPowerSpend(const Player& player, bool withBurn, int subtractFromBowl2);
int NumberOfTokens(const Player& player, bool includeVessaArea, bool includeBrainstone);

/// What the next income brings.
EnumArray<Resource, int, +Resource::COUNT> NextRoundNonPowerIncome(const Game& game, const Player& player,
                                                                   bool evenIfLastRound);
int NextRoundPowerAmountIncome(const Game& game, const Player& player, bool includeSpecialAction);
int NextRoundPowerTokenIncome(const Game& game, const Player& player);

/// Whether the player can pay the price, free conversions included.
bool CanAffordWithConversions(const Player& player, std::span<const ResourceAndAmount> price);

void AddResourceAndAmounts(ResourceList& list, const ResourceList& add);
/// Takes `substract` off the list and returns what the list did not cover.
ResourceList SubstractResourceAndAmounts(ResourceList& list, const ResourceList& substract);
/// Negates every amount and returns the same list.
ResourceList& InvertResourceAndAmounts(ResourceList& list);

std::vector<int> ListOfStructureLocations(const Player& player, Structure type);
std::vector<int> ListOfFederationLocations(const Player& player, bool satellitesOnly, bool includeSpaceStation);

/// One way to pay a price: the free conversions to make first, in order, and what is paid then.
struct PaymentAndConversions {
    ResourceList resourceAndAmounts;
    std::vector<Enumerated> conversionActions;
};

/// At most three ways to pay.
std::vector<PaymentAndConversions> AlternativePayments(const Player& player, const ResourceList& price);
std::vector<PaymentAndConversions> CalculateAlternativePayments(const Player& player, const ResourceList& price);
std::vector<PaymentAndConversions> ConsolidatePowerSpending(const std::vector<PaymentAndConversions>& payments);

}  // namespace ulvar::PlayerController
